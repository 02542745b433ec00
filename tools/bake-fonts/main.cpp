// Packs a font with the distance fields of all characters that the given texts use, so that the game needn't
// make them while somebody waits.
//
//   bake-fonts Manrope-Bold.ttf 0 manrope-bold.font en.xml de.xml …
//
// The number is that of the face in a collection (.ttc), else 0.
#include <cstdio>
#include <cstdlib>
#include <set>

#include "base/files.h"
#include "base/text.h"
#include "engine/text/font.h"

namespace {
int Fail(const std::string& reason) {
  std::fprintf(stderr, "bake-fonts: %s\n", reason.c_str());
  return 1;
}
}  // namespace

int main(int count, char** arguments) {
  if (count < 5) return Fail("usage: bake-fonts FONT FACE OUTPUT TEXT...");
  const auto font = base::ReadFile(arguments[1]);
  if (!font) return Fail(std::string("can't read ") + arguments[1]);

  std::set<char32_t> characters;
  for (char32_t c = ' '; c < 127; ++c) characters.insert(c);
  for (int i = 4; i < count; ++i) {
    const auto text = base::ReadText(arguments[i]);
    if (!text) return Fail(std::string("can't read ") + arguments[i]);
    const std::u32string points = base::ToCodePoints(*text);
    characters.insert(points.begin(), points.end());
  }
  const std::u32string list(characters.begin(), characters.end());
  const auto baked = engine::BakeFont(*font, std::atoi(arguments[2]), list);
  if (!baked) return Fail(std::string("no font in ") + arguments[1]);
  return base::WriteFileSafely(arguments[3], *baked) ? 0 : Fail(std::string("can't write ") + arguments[3]);
}
