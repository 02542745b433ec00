// Calculates the ids of all awards. A player can win each id only once, so each month has its own cup, and
// each round of an event has its own medals. To add medals for an event, see medal_lists.h.
#pragma once

#include <cstdint>
#include <string>

namespace servers {

inline constexpr int FirstYearOfCups = 2015;

constexpr std::uint32_t CupId(int year, int month) {  // such as 202603
  return static_cast<std::uint32_t>(year * 100 + month);
}

// Don't change these numbers, because they are part of awards that players already own.
enum class MedalKind {
  Tournament = 1,
  TeamRace = 2,
  Croco = 3,
  Book = 4,
  Holiday = 5,
  Season = 6,
  Imported = 7
};

inline constexpr std::uint32_t IdsPerMedalKind = 100'000'000;

// `round` must be below 1,000,000. `place` must be from 1 to 99, and unique within the round. Medals of the
// same kind and place must have the same picture in every round.
constexpr std::uint32_t MedalId(MedalKind kind, int round, int place = 1) {
  return static_cast<std::uint32_t>(kind) * IdsPerMedalKind + static_cast<std::uint32_t>(round * 100 + place);
}

// Awards with the same key have the same picture, for example the May cups of all years.
std::uint32_t GetPictureKey(std::uint32_t id);

// Returns the type of an award, such as "tournaments".
std::string GetAwardType(std::uint32_t id);

}  // namespace servers
