/** Names of people, 1 to 50 characters: "A. B. Rao", "O'Neill-Shah". */
export const NAME = /^[a-zA-Z0-9\s'.-]{0,49}[a-zA-Z0-9]$/;

/** Looks for an address anywhere in the text, as the services do that store it. */
export const EMAIL = /[\S]+((?!@).)@((?!@).)+(((?!@).)[\S])+\.[\S]+/;

export const PASSWORD = /^\S{8,24}$/;
