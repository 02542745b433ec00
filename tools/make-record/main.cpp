// Converts a text file to a serialized record, for example the level and reward configuration of an event.
// The text begins with a description of all classes, as the serialized form does. It is followed by the
// record's value, whose type is the first class.
//
//   payload 10
//   class 10 Balance (1 levels [Level])                        // each field: index, name, type
//   class 12 Level (1 id string  2 difficulty uint  3 isLast bool)
//   value ([(a1 0) (a2 1 true)])                               // missing fields at the end are empty or 0
//
// If a value occurs several times, you can give it a name before "value". A name may have parameters:
//
//   let Gift = [] [boat]
//   let Pair A B = (a1 A) (a2 B Gift)
//   value ([Pair 0 1])                                         // ([(a1 0) (a2 1 [] [boat])])
//
// The word `group` is replaced with the program's last argument. This is the group of players who get the
// record.
//
// Types are bool, byte, short, ushort, int, uint, long, ulong, float, string, the name of a class, and [type]
// for an array. Strings that are empty or contain spaces must be in quotes.
#include <algorithm>
#include <cstdio>
#include <iomanip>
#include <map>
#include <sstream>
#include <stdexcept>

#include "base/number_text.h"
#include "serialization/writer.h"

using namespace serialization;

namespace {
struct Type {
  // The number of arrays around the type, for example 2 for [[int]].
  int depth = 0;
  std::string name;
};

struct Class {
  std::uint8_t id = 0;
  std::string name;
  std::vector<std::pair<std::uint8_t, Type>> fields;
};

class Words {
 public:
  explicit Words(std::vector<std::string> words) : _words(std::move(words)) {}

  bool IsAtEnd() const { return _next == _words.size(); }
  bool Sees(std::string_view word) const { return !IsAtEnd() && _words[_next] == word; }
  bool Skip(std::string_view word) { return Sees(word) && ++_next; }
  void Expect(const std::string& word) {
    if (const std::string found = Take(); found != word)
      throw std::runtime_error("expected '" + word + "' instead of '" + found + "'");
  }
  std::string Take() {
    if (IsAtEnd()) throw std::runtime_error("unexpected end of the file");
    return _words[_next++];
  }
  template <class T>
  T Number() {
    const std::string word = Take();
    if (const auto number = base::ParseNumber<T>(word)) return *number;
    throw std::runtime_error("'" + word + "' is not a number of the expected type");
  }
  // Returns the number of values from here to the end of the current array.
  std::size_t CountItems() const {
    std::size_t count = 0;
    int depth = 0;
    for (std::size_t i = _next; i < _words.size(); ++i) {
      if (_words[i] == ")" || _words[i] == "]") {
        if (--depth < 0) break;
        continue;
      }
      count += depth == 0;
      depth += _words[i] == "(" || _words[i] == "[";
    }
    return count;
  }

 private:
  std::vector<std::string> _words;
  std::size_t _next = 0;
};

std::vector<std::string> Split(const std::string& text) {
  std::vector<std::string> words;
  std::istringstream lines(text);
  for (std::string line; std::getline(lines, line);) {
    std::string spaced;
    for (const char letter : line.substr(0, line.find("//")))
      spaced += std::string_view("()[]").find(letter) == std::string_view::npos
                    ? std::string{letter}
                    : std::string{' ', letter, ' '};
    std::istringstream rest(spaced);
    for (std::string word; rest >> std::quoted(word);) words.push_back(word);
  }
  return words;
}

// Replaces each name that was defined with `let` by its definition.
std::vector<std::string> ReplaceNames(Words words) {
  struct Definition {
    std::vector<std::string> parameters, words;
  };
  std::map<std::string, Definition> named;
  std::vector<std::string> resolved;
  std::vector<std::string>* into = &resolved;
  while (!words.IsAtEnd()) {
    if (words.Skip("let")) {
      Definition& added = named[words.Take()];
      while (!words.Skip("=")) added.parameters.push_back(words.Take());
      into = &added.words;
      continue;
    }
    if (words.Sees("value")) into = &resolved;
    const std::string word = words.Take();
    const auto name = named.find(word);
    if (name == named.end()) {
      into->push_back(word);
      continue;
    }
    std::map<std::string, std::string> arguments;
    for (const std::string& parameter : name->second.parameters) arguments[parameter] = words.Take();
    for (const std::string& each : name->second.words)
      into->push_back(arguments.contains(each) ? arguments[each] : each);
  }
  return resolved;
}

// AddNumber(), AddBool() and AddString() write the next word as a value. If `words` is null, they write an
// empty value.
template <class T>
void AddNumber(Writer& writer, Words* words) {
  writer.Add(words ? words->Number<T>() : T{});
}

void AddBool(Writer& writer, Words* words) {
  const bool value = words && words->Skip("true");
  if (words && !value) words->Expect("false");
  writer.Add(value);
}

void AddString(Writer& writer, Words* words) {
  writer.Add(words ? words->Take() : std::string());
}

struct PlainType {
  std::string_view name;
  TypeId id;
  void (*add)(Writer&, Words*);
};
constexpr PlainType PlainTypes[]{{"bool", TypeBool, AddBool},
                                 {"byte", TypeByte, AddNumber<std::uint8_t>},
                                 {"short", TypeShort, AddNumber<std::int16_t>},
                                 {"ushort", TypeUShort, AddNumber<std::uint16_t>},
                                 {"int", TypeInt, AddNumber<std::int32_t>},
                                 {"uint", TypeUInt, AddNumber<std::uint32_t>},
                                 {"long", TypeLong, AddNumber<std::int64_t>},
                                 {"ulong", TypeULong, AddNumber<std::uint64_t>},
                                 {"float", TypeFloat, AddNumber<float>},
                                 {"string", TypeString, AddString}};

const PlainType* FindPlain(std::string_view name) {
  const auto found = std::ranges::find(PlainTypes, name, &PlainType::name);
  return found == std::end(PlainTypes) ? nullptr : found;
}

const Class& FindClass(const std::vector<Class>& classes, const std::string& name) {
  const auto found = std::ranges::find(classes, name, &Class::name);
  if (found == classes.end()) throw std::runtime_error("'" + name + "' is not a type");
  return *found;
}

Class ReadClass(Words& words) {
  Class read{words.Number<std::uint8_t>(), words.Take(), {}};
  words.Expect("(");
  while (!words.Skip(")")) {
    auto& [index, type] = read.fields.emplace_back(words.Number<std::uint8_t>(), Type{});
    words.Take();  // skip the field's name, which only helps people to read the text
    while (words.Skip("[")) ++type.depth;
    type.name = words.Take();
    for (int i = 0; i < type.depth; ++i) words.Expect("]");
  }
  return read;
}

Schema Describe(const std::vector<Class>& classes) {
  Schema schema;
  for (const Class& each : classes) {
    if (!schema.BeginClass(each.id, each.fields.size()))
      throw std::runtime_error("two classes have the same id");
    for (const auto& [index, type] : each.fields) {
      schema.Add(index);
      for (int i = 0; i < type.depth; ++i) schema.Add(TypeArray);
      const PlainType* plain = FindPlain(type.name);
      schema.Add(plain ? std::uint8_t{plain->id} : FindClass(classes, type.name).id);
    }
  }
  return schema;
}

void AddValue(Writer& writer, const std::vector<Class>& classes, const Type& type, Words* words) {
  if (type.depth > 0) {
    if (!words) return writer.AddCount(0);
    words->Expect("[");
    writer.AddCount(words->CountItems());
    while (!words->Skip("]")) AddValue(writer, classes, {type.depth - 1, type.name}, words);
    return;
  }
  if (const PlainType* plain = FindPlain(type.name)) return plain->add(writer, words);
  if (words) words->Expect("(");
  for (const auto& field : FindClass(classes, type.name).fields)
    AddValue(writer, classes, field.second, words && !words->Sees(")") ? words : nullptr);
  if (words) words->Expect(")");
}

base::Bytes MakeContainer(Words words) {
  words.Expect("payload");
  const auto payloadType = words.Number<std::uint16_t>();
  std::vector<Class> classes;
  words.Expect("class");
  do classes.push_back(ReadClass(words));
  while (words.Skip("class"));
  words.Expect("value");

  const Type root{0, classes.front().name};
  Words counted = words;
  Writer counter;
  AddValue(counter, classes, root, &counted);
  if (!counted.IsAtEnd()) throw std::runtime_error("unexpected text after the value");
  if (counter.HasOverflow()) throw std::runtime_error("a string or array is too long");
  Writer writer({root.name, classes.front().id, payloadType}, Describe(classes), counter.Size());
  AddValue(writer, classes, root, &words);
  return std::move(writer).Finish();
}
}  // namespace

int main(int count, char** words) {
  if (count != 4) {
    std::fprintf(stderr, "Usage: make-record TEXT.record CONTAINER.bytes GROUP\n");
    return 1;
  }
  try {
    std::vector<std::string> text = Split(base::ReadText(words[1]).value_or(""));
    std::ranges::replace(text, "group", words[3]);
    if (base::WriteFileSafely(words[2], MakeContainer(Words(ReplaceNames(Words(std::move(text))))))) return 0;
    std::fprintf(stderr, "cannot write %s\n", words[2]);
  } catch (const std::runtime_error& fault) {
    std::fprintf(stderr, "%s: %s\n", words[1], fault.what());
  }
  return 1;
}
