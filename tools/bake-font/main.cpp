// Creates the game's font files. Each file contains a font, and the distance fields of all characters in the
// game's text. This way, the game doesn't have to calculate them while it is running.
#include <cstdio>
#include <set>

#include "base/files.h"
#include "base/text.h"
#include "engine/text/font.h"

using namespace base;

namespace {
constexpr const char* Usage =
    "Usage:\n"
    "  bake-font characters OUTPUT LIST             collects the characters of the files in LIST\n"
    "  bake-font font OUTPUT FONT FACE CHARACTERS   creates a font with these characters\n";

int Fail(const std::string& reason) {
  std::fprintf(stderr, "%s\n", reason.c_str());
  return 1;
}

void AddRange(std::set<char32_t>& characters, char32_t first, char32_t last) {
  for (char32_t character = first; character <= last; ++character) characters.insert(character);
}

// Adds the characters of text that the game generates, such as numbers. They may not occur in the text files.
void AddCreatedCharacters(std::set<char32_t>& characters) {
  AddRange(characters, U' ', U'~');  // for names, numbers and codes
  characters.insert({U'\u00A0', U'…', U'−', U'–', U'•', U'×', U'%'});
  // Arabic has its own digits, and the game converts Arabic letters to joined forms before it draws them.
  constexpr char32_t Alef = U'\u0627';
  if (!characters.contains(Alef)) return;
  AddRange(characters, U'\u0660', U'\u066C');
  AddRange(characters, U'\uFE70', U'\uFEFC');
}

// Writes all characters that occur in the listed files to `output`. Leaves the file alone if nothing has
// changed, because the build recreates all fonts whenever it is written.
int ListCharacters(const Path& output, const Path& list) {
  const auto lines = ReadText(list);
  if (!lines) return Fail("cannot read " + list.string());
  std::set<char32_t> characters;
  for (const std::string& line : Split(*lines, '\n')) {
    if (line.empty()) continue;
    const auto text = ReadText(line);
    if (!text) return Fail("cannot read " + line);
    for (const char32_t character : ToCodePoints(*text))
      if (character >= U' ') characters.insert(character);
  }
  AddCreatedCharacters(characters);
  const std::string found = ToUtf8(std::u32string(characters.begin(), characters.end()));
  if (ReadText(output) == found) return 0;
  return WriteFileSafely(output, found) ? 0 : Fail("cannot write " + output.string());
}

int Bake(const Path& output, const Path& fontFile, int face, const Path& charactersFile) {
  const auto font = ReadFile(fontFile);
  const auto characters = ReadText(charactersFile);
  if (!font || !characters) return Fail("cannot read " + (font ? charactersFile : fontFile).string());
  const auto baked = engine::BakeFont(*font, face, ToCodePoints(*characters));
  if (!baked) return Fail("damaged font: " + fontFile.string());
  return WriteFileSafely(output, *baked) ? 0 : Fail("cannot write " + output.string());
}
}  // namespace

int main(int count, char** words) {
  const std::vector<std::string> arguments(words + 1, words + count);
  if (arguments.size() == 3 && arguments[0] == "characters")
    return ListCharacters(arguments[1], arguments[2]);
  if (arguments.size() == 5 && arguments[0] == "font")
    return Bake(arguments[1], arguments[2], std::atoi(arguments[3].c_str()), arguments[4]);
  return Fail(Usage);
}
