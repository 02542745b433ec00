// Makes the distance field of a glyph from its outline. Takes too long for a whole screen of text, so the
// fields of all characters that the texts use are made when the game is built.
#pragma once

#include <cstdint>
#include <memory>
#include <span>
#include <vector>

namespace engine {

// In texels; see glyph_pages.h for what they say.
struct DistanceField {
  int left = 0;  // from the pen on the baseline to its lower left corner
  int bottom = 0;
  int width = 0;  // 0 for a blank
  int height = 0;
  std::vector<std::uint8_t> texels;  // top row first
};

class FieldMaker {
 public:
  // The font must live as long as this.
  explicit FieldMaker(std::span<const std::uint8_t> font);
  ~FieldMaker();
  bool IsGood() const;
  DistanceField Make(std::uint32_t glyph);

 private:
  struct Impl;
  std::unique_ptr<Impl> _impl;
};

}  // namespace engine
