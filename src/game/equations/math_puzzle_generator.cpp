#include "game/equations/math_puzzle_generator.h"

#include <stdexcept>

#include "base/runtime.h"
#include "base/text.h"
#include "game/equations/grid_attempt.h"

namespace game {

namespace {
constexpr int MaxAttempts = 150;

std::int32_t FindNextSeed(std::int32_t seed) {
  if (seed == 0) return 2;
  return static_cast<std::int32_t>(static_cast<std::uint32_t>(seed) + 1);
}

std::string DescribeAttempts(int attemptCount, int fillPasses) {
  return base::Format(" Gen: {0} ({1} fills) ]", attemptCount, fillPasses);
}

}  // namespace

GridText MathPuzzleGenerator::GenerateLevel(std::string_view code) {
  const auto params = MpGenParams::Decode(code);
  if (!params) throw std::invalid_argument("'" + std::string(code) + "' is not a valid level code");
  return GenerateField(*params);
}

std::optional<GridText> MathPuzzleGenerator::TryGenerateWithSeed(const MpGenParams& params) {
  if (!params.IsWithinLimits()) return std::nullopt;
  GridAttempt attempt(params);
  std::u16string clues;
  if (!attempt.FillAndCreateHoles(clues)) return std::nullopt;
  return GridText{attempt.Field(), clues, params.size};
}

GridText MathPuzzleGenerator::GenerateField(MpGenParams params) {
  if (!params.IsWithinLimits()) throw std::invalid_argument(params.Encode() + " is outside the limits");
  std::u16string clues;
  for (int attemptCount = 1; attemptCount <= MaxAttempts; ++attemptCount) {
    GridAttempt attempt(params);
    const bool isGoodGrid = attempt.FillAndCreateHoles(clues);
    if (isGoodGrid) {
      _resultInfo = attempt.Summary() + DescribeAttempts(attemptCount, attempt.FillPasses());
      OnGenerationDone.Invoke(params);
      return {attempt.Field(), clues, params.size};
    }
    params.seed = FindNextSeed(params.seed);
  }
  ReportFailure();
  const GridAttempt gridWithoutNumbers(params);
  return {gridWithoutNumbers.Field(), clues, params.size};
}

void MathPuzzleGenerator::ReportFailure() {
  _resultInfo = "GENERATION ERROR: " + DescribeAttempts(MaxAttempts + 1, 0);
  base::LogError(
      "MathPuzzleGenerator",
      base::Format("Very long attempts to generate. Try another parameters. ({0} iterations)", MaxAttempts));
}

}  // namespace game
