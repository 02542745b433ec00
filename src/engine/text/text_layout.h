// A text in lines: first it is shaped, which depends only on its characters and font, then broken for a width
// and a size. So sizes can be tried without shaping again. All lengths are font units.
#pragma once

#include <limits>
#include <string_view>
#include <vector>

#include "engine/text/font.h"
#include "engine/text/text_tags.h"

namespace engine {

class Fonts;

struct LineSettings {
  float size = 16;
  float width = std::numeric_limits<float>::max();  // where lines break
  float letterSpacing = 0;                          // in hundredths of the size
  float lineSpacing = 0;
};

struct LaidLine {
  int first = 0;
  int count = 0;
  int visibleCount = 0;  // without the blanks and the break at its end
  float width = 0;       // of the visible part
  float ascent = 0;      // of its largest character
  float descent = 0;
  float baseline = 0;  // down from that of the first line
  bool isBrokenInWord = false;
  bool hasDots = false;  // what didn't fit is "…"
};

class TextLayout {
 public:
  void Shape(std::string_view text, const Font& font, Fonts& fonts, bool hasTabularDigits, bool hasLigatures);
  void BreakLines(const LineSettings& settings, std::vector<LaidLine>& lines);

  const TaggedText& Tagged() const { return _tagged; }
  const std::vector<ShapedGlyph>& Glyphs() const { return _glyphs; }  // clusters count the whole text
  float SizeOf(std::size_t character, float size) const;
  // How far the pen moves over a character and a gap before it.
  float AdvanceOf(std::size_t character, const LineSettings& settings) const;
  // Where the glyphs of a character with a fixed advance begin, so that they stand in its middle.
  float StartIn(std::size_t character, const LineSettings& settings) const;
  float GapBefore(std::size_t character) const;
  const CharacterStyle& StyleOf(std::size_t character) const {
    return _tagged.styles[_tagged.styleOf[character]];
  }
  bool IsBlank(std::size_t character) const;
  // Whether the text is in the visual order of a right-to-left script, so that its last word is read first.
  bool IsRightToLeft() const { return _isRightToLeft; }

  static float HeightOf(const std::vector<LaidLine>& lines);
  static float WidthOf(const std::vector<LaidLine>& lines);

 private:
  bool IsBreak(std::size_t character) const { return _tagged.characters[character] == '\n'; }
  bool IsSpaced(std::size_t character) const {
    return StyleOf(character).advance > 0 || StyleOf(character).extraAdvance != 0;
  }
  bool NoteCharacters();  // true when they are not those of the glyphs
  void FindGlyphs();
  std::size_t FindEnd(std::size_t first, const LineSettings& settings, bool& isBrokenInWord);
  std::size_t FindStart(std::size_t paragraph, std::size_t end, const LineSettings& settings,
                        bool& isBrokenInWord) const;
  void AddLine(std::size_t first, std::size_t end, bool isBrokenInWord, const LineSettings& settings,
               std::vector<LaidLine>& lines) const;
  LaidLine Measure(std::size_t first, std::size_t end, const LineSettings& settings) const;
  float DistanceToNext(const LaidLine& line, const LaidLine& next, const LineSettings& settings) const;

  // Beside the characters, all that the glyphs depend on.
  struct Shaping {
    const Font* font = nullptr;
    std::uint32_t fontChanges = 0;
    bool hasTabularDigits = false;
    bool hasLigatures = false;
    bool operator==(const Shaping&) const = default;
  };

  const Font* _font = nullptr;
  Shaping _shaping;
  std::u32string _shapedCharacters;  // the highest bit marks those that are spaced
  Fonts* _fonts = nullptr;
  TaggedText _tagged;
  std::vector<ShapedGlyph> _glyphs;
  std::vector<float> _advances;  // of each character, in ems; 0 inside a cluster
  std::vector<bool> _mayBreakAfter;
  bool _areBreaksKnown = false;
  bool _isRightToLeft = false;
};

}  // namespace engine
