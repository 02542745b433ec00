// Converts a text file to a serialized record, for example the configuration of an event. The text describes
// all classes, and then contains the record, which is an object of the first class.
//
//   payload 10                                                 // the payload type, see RecordInfo
//   class 10 Balance (1 levels [Level])                        // id, name (index, name and type of fields)
//   class 12 Level (1 id string  2 difficulty uint  3 isLast bool)
//   value ([(a1 0) (a2 1 true)])                               // two levels, with the ids a1 and a2
//
// The last fields of an object can be left out. They are then empty or 0.
//
// Use `let` before `value` to define a name for text that occurs several times. The name may have parameters:
//
//   let Last = 2 true
//   let Pair A B = (A 0) (B Last)
//   value ([Pair a1 a2])                                       // ([(a1 0) (a2 2 true)])
//
// The word `group` is replaced with the program's last argument. The build creates a separate record for each
// group of players.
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
  int arrayDepth = 0;  // the number of arrays around the type, for example 2 for [[int]]
  std::string name;
};

struct Field {
  std::uint8_t index = 0;
  Type type;
};

struct Class {
  std::uint8_t id = 0;
  std::string name;
  std::vector<Field> fields;
};

// Reads the text word by word. Brackets are words, too.
class WordReader {
 public:
  explicit WordReader(std::vector<std::string> words) : _words(std::move(words)) {}

  bool IsAtEnd() const { return _next == _words.size(); }
  bool IsNext(std::string_view word) const { return !IsAtEnd() && _words[_next] == word; }
  // If the next word is `word`, takes it and returns true.
  bool TakeIfNext(std::string_view word) {
    if (!IsNext(word)) return false;
    ++_next;
    return true;
  }
  void Expect(const std::string& word) {
    const std::string actualWord = Take();
    if (actualWord != word)
      throw std::runtime_error("expected '" + word + "' instead of '" + actualWord + "'");
  }
  std::string Take() {
    if (IsAtEnd()) throw std::runtime_error("unexpected end of the file");
    return _words[_next++];
  }
  template <class T>
  T TakeNumber() {
    const std::string word = Take();
    if (const auto number = base::ParseNumber<T>(word)) return *number;
    throw std::runtime_error("'" + word + "' is not a number of the expected type");
  }
  // Returns the number of values from here to the end of the current array.
  std::size_t CountRemainingItems() const {
    std::size_t count = 0;
    int depth = 0;  // the number of open brackets
    for (std::size_t i = _next; i < _words.size(); ++i) {
      const bool isOpening = _words[i] == "(" || _words[i] == "[";
      const bool isClosing = _words[i] == ")" || _words[i] == "]";
      if (isClosing && depth == 0) break;
      if (isClosing) {
        --depth;
        continue;
      }
      if (depth == 0) ++count;
      if (isOpening) ++depth;
    }
    return count;
  }

 private:
  std::vector<std::string> _words;
  std::size_t _next = 0;
};

std::string PutSpacesAroundBrackets(std::string_view line) {
  constexpr std::string_view Brackets = "()[]";
  std::string spacedLine;
  for (const char character : line) {
    const bool isBracket = Brackets.find(character) != Brackets.npos;
    spacedLine += isBracket ? std::string{' ', character, ' '} : std::string{character};
  }
  return spacedLine;
}

std::vector<std::string> SplitIntoWords(const std::string& text) {
  std::vector<std::string> words;
  std::istringstream lines(text);
  for (std::string line; std::getline(lines, line);) {
    const std::string withoutComment = line.substr(0, line.find("//"));
    std::istringstream wordsOfLine(PutSpacesAroundBrackets(withoutComment));
    for (std::string word; wordsOfLine >> std::quoted(word);) words.push_back(word);
  }
  return words;
}

struct Definition {
  std::vector<std::string> parameters;
  std::vector<std::string> words;
};
using Definitions = std::map<std::string, Definition>;

// Takes the next word and adds it to `output`. If it is a defined name, adds its definition instead, with its
// arguments.
void ExpandNextWord(WordReader& words, const Definitions& definitions, std::vector<std::string>& output) {
  const std::string word = words.Take();
  const auto found = definitions.find(word);
  if (found == definitions.end()) {
    output.push_back(word);
    return;
  }
  const Definition& definition = found->second;
  std::map<std::string, std::string> arguments;
  for (const std::string& parameter : definition.parameters) arguments[parameter] = words.Take();
  for (const std::string& definedWord : definition.words) {
    const bool isParameter = arguments.contains(definedWord);
    output.push_back(isParameter ? arguments[definedWord] : definedWord);
  }
}

// Reads a definition such as "Pair A B = (a1 A) (a2 B)", up to the next `let` or `value`.
void ReadDefinition(WordReader& words, Definitions& definitions) {
  Definition& definition = definitions[words.Take()];
  while (!words.TakeIfNext("=")) definition.parameters.push_back(words.Take());
  while (!words.IsAtEnd() && !words.IsNext("let") && !words.IsNext("value"))
    ExpandNextWord(words, definitions, definition.words);
}

// Replaces the names that were defined with `let`. Returns the resulting words, without the definitions.
std::vector<std::string> ExpandDefinedNames(WordReader words) {
  Definitions definitions;
  std::vector<std::string> resolvedWords;
  while (!words.IsAtEnd())
    if (words.TakeIfNext("let"))
      ReadDefinition(words, definitions);
    else
      ExpandNextWord(words, definitions, resolvedWords);
  return resolvedWords;
}

// Write the next word as a value. If `words` is null, write an empty value.
template <class T>
void WriteNumber(Writer& writer, WordReader* words) {
  writer.Add(words ? words->TakeNumber<T>() : T{});
}

void WriteBool(Writer& writer, WordReader* words) {
  const bool value = words && words->TakeIfNext("true");
  if (words && !value) words->Expect("false");
  writer.Add(value);
}

void WriteString(Writer& writer, WordReader* words) {
  writer.Add(words ? words->Take() : std::string());
}

struct PlainType {
  std::string_view name;
  TypeId id;
  void (*write)(Writer&, WordReader*);
};
constexpr PlainType PlainTypes[]{{"bool", TypeBool, WriteBool},
                                 {"byte", TypeByte, WriteNumber<std::uint8_t>},
                                 {"short", TypeShort, WriteNumber<std::int16_t>},
                                 {"ushort", TypeUShort, WriteNumber<std::uint16_t>},
                                 {"int", TypeInt, WriteNumber<std::int32_t>},
                                 {"uint", TypeUInt, WriteNumber<std::uint32_t>},
                                 {"long", TypeLong, WriteNumber<std::int64_t>},
                                 {"ulong", TypeULong, WriteNumber<std::uint64_t>},
                                 {"float", TypeFloat, WriteNumber<float>},
                                 {"string", TypeString, WriteString}};

const PlainType* FindPlainType(std::string_view name) {
  const auto type = std::ranges::find(PlainTypes, name, &PlainType::name);
  return type == std::end(PlainTypes) ? nullptr : type;
}

const Class& FindClass(const std::vector<Class>& classes, const std::string& name) {
  const auto found = std::ranges::find(classes, name, &Class::name);
  if (found == classes.end()) throw std::runtime_error("'" + name + "' is not a type");
  return *found;
}

Type ReadType(WordReader& words) {
  Type type;
  while (words.TakeIfNext("[")) ++type.arrayDepth;
  type.name = words.Take();
  for (int i = 0; i < type.arrayDepth; ++i) words.Expect("]");
  return type;
}

Class ReadClass(WordReader& words) {
  Class result{.id = words.TakeNumber<std::uint8_t>(), .name = words.Take()};
  words.Expect("(");
  while (!words.TakeIfNext(")")) {
    const auto index = words.TakeNumber<std::uint8_t>();
    words.Take();  // skip the field's name, which only helps people to read the text
    result.fields.push_back({.index = index, .type = ReadType(words)});
  }
  return result;
}

Schema CreateSchema(const std::vector<Class>& classes) {
  Schema schema;
  for (const Class& describedClass : classes) {
    const bool isNewId = schema.BeginClass(describedClass.id, describedClass.fields.size());
    if (!isNewId) throw std::runtime_error("two classes have the same id");
    for (const Field& field : describedClass.fields) {
      schema.Add(field.index);
      for (int i = 0; i < field.type.arrayDepth; ++i) schema.Add(TypeArray);
      const PlainType* plainType = FindPlainType(field.type.name);
      schema.Add(plainType ? std::uint8_t{plainType->id} : FindClass(classes, field.type.name).id);
    }
  }
  return schema;
}

// Reads a value of the given type from `words` and writes it. If `words` is null, writes an empty value.
void WriteValue(Writer& writer, const std::vector<Class>& classes, const Type& type, WordReader* words) {
  if (type.arrayDepth > 0) {
    if (!words) return writer.AddCount(0);
    const Type itemType{.arrayDepth = type.arrayDepth - 1, .name = type.name};
    words->Expect("[");
    writer.AddCount(words->CountRemainingItems());
    while (!words->TakeIfNext("]")) WriteValue(writer, classes, itemType, words);
    return;
  }
  if (const PlainType* plainType = FindPlainType(type.name)) return plainType->write(writer, words);
  if (words) words->Expect("(");
  for (const Field& field : FindClass(classes, type.name).fields) {
    const bool isMissing = !words || words->IsNext(")");
    WriteValue(writer, classes, field.type, isMissing ? nullptr : words);
  }
  if (words) words->Expect(")");
}

// Writes the value once without storing it, to find out how many bytes it needs.
std::size_t MeasureValue(const std::vector<Class>& classes, const Type& type, WordReader words) {
  Writer countingWriter;
  WriteValue(countingWriter, classes, type, &words);
  if (!words.IsAtEnd()) throw std::runtime_error("unexpected text after the value");
  if (countingWriter.HasOverflow()) throw std::runtime_error("a string or array is too long");
  return countingWriter.Size();
}

base::Bytes SerializeRecord(WordReader words) {
  words.Expect("payload");
  const auto payloadType = words.TakeNumber<std::uint16_t>();
  std::vector<Class> classes;
  words.Expect("class");
  do classes.push_back(ReadClass(words));
  while (words.TakeIfNext("class"));
  words.Expect("value");

  const Class& rootClass = classes.front();
  const Type rootType{.name = rootClass.name};
  const std::size_t valueSize = MeasureValue(classes, rootType, words);
  Writer writer({rootClass.name, rootClass.id, payloadType}, CreateSchema(classes), valueSize);
  WriteValue(writer, classes, rootType, &words);
  return std::move(writer).Finish();
}
}  // namespace

int main(int argumentCount, char** arguments) {
  if (argumentCount != 4) {
    std::fprintf(stderr,
                 "Usage: make-record TEXT.record CONTAINER.bytes GROUP\n"
                 "GROUP is the group of players. It replaces the word 'group' in the text.\n");
    return 1;
  }
  const char *textFile = arguments[1], *outputFile = arguments[2], *groupOfPlayers = arguments[3];
  try {
    std::vector<std::string> words = SplitIntoWords(base::ReadText(textFile).value_or(""));
    const std::string groupPlaceholder = "group";
    std::ranges::replace(words, groupPlaceholder, groupOfPlayers);
    const std::vector<std::string> resolvedWords = ExpandDefinedNames(WordReader(std::move(words)));
    if (base::WriteFileSafely(outputFile, SerializeRecord(WordReader(resolvedWords)))) return 0;
    std::fprintf(stderr, "cannot write %s\n", outputFile);
  } catch (const std::runtime_error& error) {
    std::fprintf(stderr, "%s: %s\n", textFile, error.what());
  }
  return 1;
}
