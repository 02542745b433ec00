// A subtractive generator: each number is the difference of two of the last 55 numbers, modulo 2^31 − 1.
#include "base/seeded_random.h"

#include <cstdlib>
#include <limits>
#include <stdexcept>

#include "base/runtime.h"

namespace base {

namespace {
constexpr std::int32_t Modulus = std::numeric_limits<std::int32_t>::max();
constexpr std::int32_t SeedBase = 161803398;
constexpr std::size_t StateSize = 55;
constexpr std::size_t InitialisationStep = 21;  // coprime to StateSize, so that every number is set
constexpr std::size_t MixingDistance = 31;
constexpr int MixingRounds = 4;

// This subtraction can overflow for large seeds. Keep the wrapped result, because the sequence depends on it.
std::int32_t SubtractWrapping(std::int32_t a, std::int32_t b) {
  // Unsigned arithmetic wraps by definition, while signed overflow would be undefined.
  return static_cast<std::int32_t>(static_cast<std::uint32_t>(a) - static_cast<std::uint32_t>(b));
}

std::int32_t MakeNonNegative(std::int32_t value) {
  return value < 0 ? value + Modulus : value;
}
}  // namespace

SeededRandom::SeededRandom(std::int32_t seed) {
  // The lowest 32-bit integer has no positive counterpart, so std::abs() would overflow. Seeds 5
  // and -5 give the same sequence.
  const std::int32_t absoluteSeed = seed < -Modulus ? Modulus : std::abs(seed);
  FillState(SeedBase - absoluteSeed);
  for (int round = 0; round < MixingRounds; ++round) MixState();
}

void SeededRandom::FillState(std::int32_t firstNumber) {
  _state[StateSize] = firstNumber;  // the loop sets all other numbers
  std::int32_t previous = firstNumber, next = 1;
  for (std::size_t i = 1; i < StateSize; ++i) {
    // The steps visit the indices 21, 42, 8 (63 − 55) and so on. Index 0 never occurs, because the
    // numbers occupy 1 to 55.
    _state[InitialisationStep * i % StateSize] = next;
    const std::int32_t difference = MakeNonNegative(SubtractWrapping(previous, next));
    previous = next;
    next = difference;
  }
}

void SeededRandom::MixState() {
  for (std::size_t i = 1; i <= StateSize; ++i) {
    // Index 1 is paired with 32, and 24 with 55. From 25 on, the partner wraps around to 1, which
    // this round has already changed.
    const std::size_t distantIndex = (i + MixingDistance - 1) % StateSize + 1;
    _state[i] = MakeNonNegative(SubtractWrapping(_state[i], _state[distantIndex]));
  }
}

// Takes the low 32 bits of the runtime's next random number, so a fixed runtime seed also fixes
// this sequence.
SeededRandom::SeededRandom() : SeededRandom(static_cast<std::int32_t>(Runtime::Current().random.Next())) {}

std::int32_t SeededRandom::Next() {
  // Both indices run from 1 to 55 and then return to 1.
  _next = _next % StateSize + 1;
  _lagging = _lagging % StateSize + 1;
  const std::int32_t difference = SubtractWrapping(_state[_next], _state[_lagging]);
  // The result stays below Modulus, which keeps Sample() below 1. A difference of -1 becomes
  // 2147483646. The new number replaces the old one in the state, so later calls build on it.
  return _state[_next] = MakeNonNegative(difference == Modulus ? Modulus - 1 : difference);
}

double SeededRandom::Sample() {
  return Next() * (1.0 / Modulus);
}

// Uses two numbers, first the magnitude and then the sign, to get about twice as many distinct
// values as Sample(). Adding LargestNumber moves the signed value to 0 or above, and the divisor
// is one more than the largest sum, so the result stays below 1.
double SeededRandom::SampleWithSignBit() {
  constexpr double LargestNumber = Modulus - 1;
  const double magnitude = Next();
  const bool isNegative = Next() % 2 == 0;
  const double signedNumber = isNegative ? -magnitude : magnitude;
  return (signedNumber + LargestNumber) / (2 * LargestNumber + 1);
}

std::int32_t SeededRandom::Next(std::int32_t max) {
  return Next(0, max);
}

std::int32_t SeededRandom::Next(std::int32_t min, std::int32_t max) {
  if (min > max) throw std::out_of_range("SeededRandom.Next: min is greater than max");
  // Subtract in 64 bits, since the distance between two 32-bit numbers can reach 4294967295.
  const auto range = static_cast<double>(std::int64_t{max} - min);
  const bool needsMoreBits = range > Modulus;
  const double fraction = needsMoreBits ? SampleWithSignBit() : Sample();
  // Truncation excludes `max`: for 10 to 20, a fraction of 0.57 gives 5 + 10 = 15. If both limits
  // are equal, the result is `min`, but the generator still advances.
  return static_cast<std::int32_t>(static_cast<std::int64_t>(fraction * range) + min);
}

}  // namespace base
