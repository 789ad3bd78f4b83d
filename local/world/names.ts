/** Street names: a word for each street, in an order of its own for each kind. */
const TREES =
  'Neem Peepal Gulmohar Ashok Champa Kadamb Amaltas Palash Semal Arjun Kaner Harsingar Mogra Juhi Chameli Kewra Bakul Sheesham Imli Jamun Shahtoot Bel Anar Khirni Tamal Parijat Ketaki Maulsari Rudraksh Sal Babool Ber Karaunda Kamal Genda Gulab Surajmukhi Chandan Tulsi Elaichi Kesar'.split(
    ' ',
  );
const TRADES =
  'Kumhar Lohar Darzi Attar Thathera Rangrez Kansara Chudi Moti Dhaga Patang Gota Mehndi Halwai Kagaz Naqqash Chhipa Pital Resham Kambal Diya Taar Mashal Tokri Bansuri Dholak Sitar Ghungroo Papad Achar Masala Gud Shakkar Chai Namak Til Badam Pista Kishmish Supari Paan Ittar Surma Kanghi Dori Jharokha Mehrab Haveli Kuan Baoli'.split(
    ' ',
  );
const VIRTUES =
  'Ekta Pragati Vikas Shanti Samta Sanskriti Udaan Prerna Asha Umang Ujala Bhor Sandhya Madhur Nirmal Pawan Akash Dharti Sagarika Lahar Jharna Parvat Megh Barkha Indradhanush Chandni Tara Suraj Deepak Jyoti Kiran Roshni Anand Utsav Mangal Navin Pratham Vijay Kalpana Srijan Sadbhav Maitri Vishwas Sahas Gaurav Uphar Vasant Sawan Phagun Kartik'.split(
    ' ',
  );

/**
 * Names are picked by position in these lists, so adding, removing or moving a word or a kind
 * renames streets. Colony and village join the same lists in opposite order, so one starts from
 * Neem and the other from Ekta.
 */
const WORDS = {
  bazaar: { words: TRADES, kinds: ['Gali', 'Katra', 'Bazaar Lane', 'Chhatta', 'Tola'] },
  colony: {
    words: [...TREES, ...VIRTUES],
    kinds: ['Marg', 'Lane', 'Path', 'Road', 'Street', 'Vithi', 'Galiyara', 'Crescent', 'Rasta'],
  },
  village: { words: [...VIRTUES, ...TREES], kinds: ['Rasta', 'Pagdandi', 'Phirni'] },
  campus: { words: VIRTUES, kinds: ['Walk', 'Campus Road'] },
};

/** Hands out a name per street, never the same twice. */
export function streetNames() {
  // The counters belong to one call of `streetNames`. Names depend on the order in which streets
  // ask, so the same town needs the same order.
  const used = new Map<string, number>();
  const next = (key: string) => {
    used.set(key, (used.get(key) ?? 0) + 1);
    return used.get(key)!;
  };
  return (style: keyof typeof WORDS | 'sector' | 'industry', quarter: string): string => {
    // Sector and industry count within their quarter, the other styles over the whole town.
    if (style === 'sector') return `${quarter} Street ${next(quarter)}`;
    if (style === 'industry') return `${quarter} Phase ${next(quarter)}`;
    const { words, kinds } = WORDS[style];
    const n = next(style) - 1;
    // Past the last pair the names go on with a number.
    const again = Math.floor(n / (words.length * kinds.length));
    // Steps of seven keep neighbours in the list apart. In the bazaar, with 50 words and 5 kinds,
    // n = 0 gives Kumhar Gali and n = 1 Chudi Katra. At n = 50 the words start over with the kinds
    // shifted by one, for Kumhar Katra; n = 250 gives Kumhar Gali 2.
    const word = words[(n * 7) % words.length];
    const kind = kinds[(n + Math.floor(n / words.length)) % kinds.length];
    return `${word} ${kind}${again ? ` ${again + 1}` : ''}`;
  };
}
