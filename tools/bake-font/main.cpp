// Creates the game's font files. Each one contains a font and the prebuilt distance fields of all characters
// in the game's text, so that the game doesn't have to calculate them at runtime.
#include <cstdio>
#include <set>

#include "base/files.h"
#include "base/text.h"
#include "engine/text/baked_font.h"

using namespace base;

namespace {
constexpr const char* Usage =
    "Usage:\n"
    "  bake-font characters OUTPUT LIST             collects the characters of the files in LIST\n"
    "  bake-font font OUTPUT FONT FACE CHARACTERS   creates a font with these characters\n";

// Prints the reason and returns the exit code.
int Fail(const std::string& reason) {
  std::fprintf(stderr, "%s\n", reason.c_str());
  return 1;
}

void AddRange(std::set<char32_t>& characters, char32_t first, char32_t last) {
  for (char32_t character = first; character <= last; ++character) characters.insert(character);
}

// Adds characters that the text files may lack, because the game inserts them at runtime, for example the
// digits of a score.
void AddCharactersInsertedAtRuntime(std::set<char32_t>& characters) {
  constexpr char32_t FirstPrintableAscii = U' ', LastPrintableAscii = U'~';
  AddRange(characters, FirstPrintableAscii, LastPrintableAscii);  // for names, numbers and codes
  characters.insert({U'\u00A0', U'…', U'−', U'–', U'•', U'×', U'%'});
  constexpr char32_t Alef = U'\u0627';
  const bool isArabic = characters.contains(Alef);
  if (!isArabic) return;
  // Arabic has its own digits, and the game converts Arabic letters to joined forms before it draws them.
  constexpr char32_t FirstDigit = U'\u0660', LastNumberSign = U'\u066C';
  constexpr char32_t FirstJoinedForm = U'\uFE70', LastJoinedForm = U'\uFEFC';
  AddRange(characters, FirstDigit, LastNumberSign);
  AddRange(characters, FirstJoinedForm, LastJoinedForm);
}

// Writes all characters that occur in the listed files to `output`. If nothing has changed, keeps the old
// file, so that the build doesn't recreate all fonts.
int CollectCharacters(const Path& output, const Path& listOfFiles) {
  const auto list = ReadText(listOfFiles);
  if (!list) return Fail("cannot read " + listOfFiles.string());
  std::set<char32_t> characters;
  for (const std::string& file : Split(*list, '\n')) {
    if (file.empty()) continue;
    const auto text = ReadText(file);
    if (!text) return Fail("cannot read " + file);
    for (const char32_t character : ToCodePoints(*text)) {
      const bool isControlCharacter = character < U' ';
      if (!isControlCharacter) characters.insert(character);
    }
  }
  AddCharactersInsertedAtRuntime(characters);
  const std::string newContent = ToUtf8(std::u32string(characters.begin(), characters.end()));
  const bool isUnchanged = ReadText(output) == newContent;
  if (isUnchanged) return 0;
  return WriteFileSafely(output, newContent) ? 0 : Fail("cannot write " + output.string());
}

int CreateFont(const Path& output, const Path& fontFile, int faceIndex, const Path& charactersFile) {
  const auto font = ReadFile(fontFile);
  if (!font) return Fail("cannot read " + fontFile.string());
  const auto characters = ReadText(charactersFile);
  if (!characters) return Fail("cannot read " + charactersFile.string());
  const auto bakedFont = engine::BakeFont(*font, faceIndex, ToCodePoints(*characters));
  if (!bakedFont) return Fail("damaged font: " + fontFile.string());
  return WriteFileSafely(output, *bakedFont) ? 0 : Fail("cannot write " + output.string());
}
}  // namespace

int main(int argumentCount, char** argumentArray) {
  const std::vector<std::string> arguments(argumentArray + 1, argumentArray + argumentCount);
  if (arguments.size() == 3 && arguments[0] == "characters")
    return CollectCharacters(arguments[1], arguments[2]);
  if (arguments.size() == 5 && arguments[0] == "font") {
    const int faceIndex = std::atoi(arguments[3].c_str());
    return CreateFont(arguments[1], arguments[2], faceIndex, arguments[4]);
  }
  return Fail(Usage);
}
