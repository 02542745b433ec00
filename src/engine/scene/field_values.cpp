/*
 * Turns the text of XML attributes into typed values. ParseFloats does the shared work for
 * vectors, insets, curves and numeric anchors: each caller hands it a small array and decides
 * which counts of numbers it accepts. ParseAnchors tries numbers first and falls back to words. No
 * state is kept between calls, and failure is reported only as std::nullopt.
 */
#include "engine/scene/field_values.h"

#include <array>

#include "base/number_text.h"
#include "base/text.h"

namespace engine {

namespace {
// A word that anchors a node to a position on one axis. The position is a fraction of the parent's size.
struct AnchorWord {
  std::string_view word;
  Axis axis;
  // Measured from the left and bottom edges, so "top" is 1.
  float position;
};
constexpr std::array<AnchorWord, 6> AnchorWords{{{"left", Axis::Horizontal, 0},
                                                 {"center", Axis::Horizontal, 0.5f},
                                                 {"right", Axis::Horizontal, 1},
                                                 {"bottom", Axis::Vertical, 0},
                                                 {"middle", Axis::Vertical, 0.5f},
                                                 {"top", Axis::Vertical, 1}}};
}  // namespace

std::optional<bool> ParseBool(std::string_view text) {
  if (text == "true") return true;
  if (text == "false") return false;
  return std::nullopt;
}

std::optional<int> ParseInt(std::string_view text) {
  return base::ParseExactNumber<int>(text);
}

std::optional<float> ParseFloat(std::string_view text) {
  const std::optional<float> number = base::ParseExactNumber<float>(text);
  // Infinity and NaN count as invalid text, so they can't get into sizes or positions.
  return number && std::isfinite(*number) ? number : std::nullopt;
}

std::optional<std::size_t> ParseFloats(std::string_view text, std::span<float> numbers) {
  std::size_t count = 0;
  for (std::string_view word = base::TakeWord(text); !word.empty(); word = base::TakeWord(text)) {
    const std::optional<float> number = ParseFloat(word);
    // The room is checked before the write, so a fifth number for an array of four fails instead
    // of landing past its end. Numbers before the failure are already stored.
    if (!number || count == numbers.size()) return std::nullopt;
    numbers[count++] = *number;
  }
  return count;
}

std::optional<Vec2> ParseVec2(std::string_view text) {
  std::array<float, 2> numbers{};
  const auto count = ParseFloats(text, numbers);
  // An empty optional equals no count, so invalid text falls through to std::nullopt. "3" gives
  // {3, 3}; empty text has the count 0 and fails.
  if (count == 1u) return Vec2{numbers[0], numbers[0]};
  return count == 2u ? std::optional(Vec2{numbers[0], numbers[1]}) : std::nullopt;
}

std::optional<Insets> ParseInsets(std::string_view text) {
  std::array<float, 4> numbers{};
  const auto count = ParseFloats(text, numbers);
  if (count == 1u) return Insets{numbers[0], numbers[0], numbers[0], numbers[0]};
  return count == 4u ? std::optional(Insets{numbers[0], numbers[1], numbers[2], numbers[3]}) : std::nullopt;
}

std::optional<base::Curve> ParseCurve(std::string_view text) {
  std::array<float, 4> numbers{};
  return ParseFloats(text, numbers) == 4u
             ? std::optional(base::Curve{numbers[0], numbers[1], numbers[2], numbers[3]})
             : std::nullopt;
}

namespace {
// A word such as "left" sets the position on its axis. Axes without such a word are stretched if the text
// contains "fill", and centred otherwise.
std::optional<Anchors> ParseAnchorWords(std::string_view text) {
  Anchors anchors;
  bool fills = false;
  std::array<bool, 2> hasWord{};  // indexed by Axis
  for (std::string_view word = base::TakeWord(text); !word.empty(); word = base::TakeWord(text)) {
    // A second "fill" skips this branch, isn't found among the anchor words either, and makes the
    // text invalid.
    if (word == "fill" && !fills) {
      fills = true;
      continue;
    }
    const auto anchorWord = std::ranges::find(AnchorWords, word, &AnchorWord::word);
    if (anchorWord == AnchorWords.end()) return std::nullopt;
    bool& isAxisSet = hasWord[static_cast<std::size_t>(anchorWord->axis)];
    if (isAxisSet) return std::nullopt;
    isAxisSet = true;
    float Vec2::*coordinate = anchorWord->axis == Axis::Horizontal ? &Vec2::x : &Vec2::y;
    // Equal min and max pin the axis to one point instead of stretching it.
    anchors.min.*coordinate = anchors.max.*coordinate = anchorWord->position;
  }
  if (!fills) return anchors;
  const auto [hasHorizontalWord, hasVerticalWord] = hasWord;
  // In "top left fill" both axes are taken, so "fill" has nothing left to stretch.
  if (hasHorizontalWord && hasVerticalWord) return std::nullopt;
  if (!hasHorizontalWord) {
    anchors.min.x = 0;
    anchors.max.x = 1;
  }
  if (!hasVerticalWord) {
    anchors.min.y = 0;
    anchors.max.y = 1;
  }
  return anchors;
}
}  // namespace

std::optional<Anchors> ParseAnchors(std::string_view text) {
  std::array<float, 4> numbers{};
  const std::optional<std::size_t> numberCount = ParseFloats(text, numbers);
  // Words end up here because they aren't numbers. Five numbers do too, and then fail as unknown
  // words. Empty text is a valid list of 0 numbers, so it is rejected below.
  if (!numberCount) return ParseAnchorWords(text);
  if (numberCount != 4u) return std::nullopt;
  return Anchors{.min = {numbers[0], numbers[1]}, .max = {numbers[2], numbers[3]}};
}

}  // namespace engine
