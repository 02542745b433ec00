// Creates the distance field of a glyph from its outline. This is too slow for a whole screen of text, so the
// build does it in advance for all characters in the game's text.
#pragma once

#include <cstdint>
#include <memory>
#include <span>
#include <vector>

namespace engine {

// All lengths are in texels. See glyph_pages.h for the values of the texels.
struct DistanceField {
  // `left` and `bottom` are the lower left corner of the field, relative to the pen on the baseline.
  int left = 0;
  int bottom = 0;
  int width = 0;  // 0 for a space
  int height = 0;
  std::vector<std::uint8_t> texels;  // top row first
};

class DistanceFieldMaker {
 public:
  // The font's data must stay valid as long as this object exists.
  explicit DistanceFieldMaker(std::span<const std::uint8_t> font);
  ~DistanceFieldMaker();
  bool IsValid() const;
  DistanceField Make(std::uint32_t glyph);

 private:
  struct Impl;
  std::unique_ptr<Impl> _impl;
};

}  // namespace engine
