/*
 * Builds names from two fixed word lists. The randomness comes from the caller's generator, so the
 * same seed and the same earlier names give the same result. Generate() draws pairs of words
 * through GetName() until it finds one that isn't in the caller's map. That map is the only state,
 * and calls whose names must match or differ have to share it.
 */
#include "features/puzzle_of_the_day/leaderboard/name_generator.h"

#include <algorithm>
#include <array>
#include <string_view>

namespace puzzle_of_the_day {
namespace {

// Don't change the order. Names are chosen by index, so all simulated players would get new names.
// clang-format off
constexpr std::array<std::string_view, 127> Adjectives{
    "Adorable", "Adventurous", "Agreeable", "Alert", "Amused", "Anxious", "Attractive", "Beautiful",
    "Better", "Bewildered", "Blue", "Blue-Eyed", "Blushing", "Brainy", "Brave", "Bright", "Busy", "Calm",
    "Careful", "Cautious", "Charming", "Cheerful", "Clean", "Clever", "Clumsy", "Colorful", "Comfortable",
    "Concerned", "Confused", "Cooperative", "Courageous", "Curious", "Cute", "Defiant", "Delightful",
    "Determined", "Distinct", "Eager", "Elated", "Elegant", "Embarrassed", "Enchanting", "Encouraging",
    "Energetic", "Enthusiastic", "Excited", "Expensive", "Exuberant", "Fair", "Faithful", "Famous", "Fancy",
    "Fantastic", "Fierce", "Friendly", "Funny", "Gentle", "Gifted", "Glamorous", "Gleaming", "Glorious",
    "Good", "Gorgeous", "Graceful", "Handsome", "Happy", "Healthy", "Helpful", "Hilarious", "Hungry",
    "Important", "Innocent", "Inquisitive", "Jittery", "Jolly", "Joyous", "Kind", "Lively", "Long",
    "Lovely", "Lucky", "Magnificent", "Modern", "Muddy", "Mysterious", "Nervous", "Nice", "Outrageous",
    "Outstanding", "Perfect", "Pleasant", "Poised", "Powerful", "Precious", "Proud", "Puzzled", "Quaint",
    "Real", "Relieved", "Rich", "Shiny", "Shy", "Silly", "Sleepy", "Smiling", "Sparkling", "Splendid",
    "Spotless", "Strange", "Successful", "Super", "Talented", "Tender", "Thankful", "Thoughtful", "Tough",
    "Unusual", "Victorious", "Vivacious", "Wandering", "Wide-Eyed", "Wild", "Witty", "Worrisome", "Worried",
    "Zany", "Zealous"};

// An extra word doesn't compile unless the size is raised, but a missing one leaves an empty
// string at the end that can still be drawn. Change the number together with the list. A new size
// also changes the range of the draw in GetName(), so even a word added at the end can change
// existing names.
constexpr std::array<std::string_view, 266> Nouns{
    "Aardvark", "Addax", "Albatross", "Alligator", "Alpaca", "Angelfish", "Anteater", "Antelope", "Ape",
    "Armadillo", "Baboon", "Badger", "Batfish", "Bear", "Beaver", "Bee", "Bird", "Bison", "Boar", "Buffalo",
    "Butterfly", "Buzzard", "Caiman", "Camel", "Capuchin", "Capybara", "Caracal", "Cardinal", "Caribou",
    "Cassowary", "Cat", "Chamois", "Cheetah", "Chicken", "Chimpanzee", "Chinchilla", "Chipmunk", "Civet",
    "Cod", "Cormorant", "Corncrake", "Cowfish", "Cow", "Coyote", "Crab", "Crane", "Crayfish", "Crocodile",
    "Crossbill", "Curlew", "Deer", "Dingo", "Dog", "Dogfish", "Dolphin", "Donkey", "Dormouse", "Dotterel",
    "Dove", "Dragonfly", "Duck", "Dugong", "Dunlin", "Eagle", "Echidna", "Eland", "Elephant", "Elk", "Emu",
    "Falcon", "Ferret", "Finch", "Fish", "Flamingo", "Fowl", "Fox", "Frog", "Gannet", "Gaur", "Gazelle",
    "Gecko", "Gemsbok", "Gentoo", "Gerbil", "Gerenuk", "Gharial", "Gibbon", "Giraffe", "Gnu", "Goat",
    "Goldfinch", "Goosander", "Goose", "Gorilla", "Goshawk", "Grasshopper", "Grebe", "Grivet", "Grouse",
    "Guanaco", "Gull", "Hamerkop", "Hamster", "Hare", "Hawk", "Hedgehog", "Heron", "Herring",
    "Hippopotamus", "Hoopoe", "Horse", "Hummingbird", "Hyena", "Ibex", "Ibis", "Iguana", "Impala", "Jackal",
    "Jaguar", "Jay", "Jellyfish", "Kangaroo", "Kea", "Kestrel", "Kingfisher", "Kinkajou", "Kitten", "Koala",
    "Kookaburra", "Kouprey", "Kudu", "Ladybird", "Lapwing", "Lark", "Lemur", "Leopard", "Lion", "Lizard",
    "Llama", "Lobster", "Loris", "Lynx", "Lyrebird", "Macaque", "Macaw", "Magpie", "Mallard", "Manatee",
    "Mandrill", "Manx", "Markhor", "Marten", "Meerkat", "Mink", "Mockingbird", "Mole", "Mongoose", "Monkey",
    "Moose", "Moth", "Mouse", "Narwhal", "Newt", "Nightingale", "Ocelot", "Octopus", "Okapi", "Opossum",
    "Orangutan", "Oryx", "Osprey", "Ostrich", "Otter", "Owl", "Ox", "Oyster", "Oystercatcher", "Panda",
    "Panther", "Parrot", "Partridge", "Peacock", "Peafowl", "Peccary", "Pelican", "Penguin", "Petrel",
    "Pheasant", "Piglet", "Pigeon", "Pintail", "Piranha", "Platypus", "Plover", "Polecat", "Pony",
    "Porcupine", "Porpoise", "Puffin", "Puma", "Quagga", "Quail", "Quelea", "Quetzal", "Quoll", "Rabbit",
    "Raccoon", "Raven", "Ray", "Reindeer", "Rhinoceros", "Rook", "Sable", "Salamander", "Salmon",
    "Sandpiper", "Sardine", "Seahorse", "Seal", "Serval", "Shark", "Sheep", "Shrew", "Shrike", "Skimmer",
    "Skipper", "Skylark", "Sloth", "Squirrel", "Stag", "Starling", "Stoat", "Stork", "Swan", "Swiftlet",
    "Tamarin", "Tapir", "Tarsier", "Teira", "Tern", "Tiger", "Toad", "Tortoise", "Toucan", "Trout",
    "Tuatara", "Turkey", "Turtle", "Unicorn", "Vendace", "Vole", "Wallaby", "Walrus", "Warbler", "Weasel",
    "Whale", "Wildebeest", "Willet", "Wolf", "Wolverine", "Wombat", "Wren", "Wryneck", "Yacare", "Yak",
    "Zebra"};
// clang-format on

}  // namespace

// Indexes start at 0: (3, 2) gives "Alert Albatross". An index outside its list, including a
// negative one, makes at() throw std::out_of_range.
std::string NameGenerator::GetName(int adjective, int noun) {
  return std::string(Adjectives.at(static_cast<std::size_t>(adjective))) + " " +
         std::string(Nouns.at(static_cast<std::size_t>(noun)));
}

std::string NameGenerator::GetName(base::SeededRandom& random) {
  // Drawn in its own statement, because C++ doesn't fix the order in which function arguments are
  // evaluated. With both draws inside the call, the same seed could give different names on
  // different compilers.
  const int adjective = random.Next(static_cast<int>(Adjectives.size()));
  return GetName(adjective, random.Next(static_cast<int>(Nouns.size())));
}

std::string NameGenerator::Generate(base::SeededRandom& random, int key, Names* usedNames) {
  // Without a map, names can repeat and nothing is remembered.
  if (!usedNames) return GetName(random);
  // CreatePlayers() uses the time in milliseconds as the key. If the global leaderboard already
  // has a name for 305000, a local entry with that time gets it here without drawing from
  // `random`.
  if (const auto existingName = usedNames->find(key); existingName != usedNames->end())
    return existingName->second;
  // If a name is taken, the next one is drawn from the same generator, so the result depends on
  // the names added before, and the order of calls matters. The loop needs an unused pair to end:
  // there are 127 * 266 = 33782 pairs, and two leaderboards with 27 simulated players each use at
  // most 54.
  std::string name = GetName(random);
  while (std::ranges::count(*usedNames, name, &Names::value_type::second) > 0) name = GetName(random);
  // The key is new at this point, so this adds an entry and returns a copy of its name.
  return (*usedNames)[key] = name;
}

}  // namespace puzzle_of_the_day
