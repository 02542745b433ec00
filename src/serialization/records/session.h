// Small files that the game needs on its next launch: the level to reopen, the number of hints, and when the
// smart hint was last promoted.
#pragma once

#include "serialization/record.h"

namespace serialization {

struct GameLoadData {
  bool LoadGameScene = false;  // whether the next start reopens the level
  bool IsDcLevel = false;
  bool IsMathPuzzle = false;
  bool IsSudokuOfTheDay = false;
  std::string DcDate;  // the date of the daily challenge, in units of 100 ns, as decimal text

  bool operator==(const GameLoadData&) const = default;
};

// "load_game.dat": the level to reopen, and when the game went into the background.
struct GameQuitData {
  std::string EnterInBackground;  // UTC, in units of 100 ns, as decimal text
  bool IsPaused = false;
  GameLoadData Data;
  bool IsMigrated = false;

  bool operator==(const GameQuitData&) const = default;
};

// "hints.dat": how many hints the player has, not counting those that come with each level.
struct HintsSerializableData {
  std::uint16_t hintsAmount = 0;  // HintsData clamps it to 0..65535
  // The remote configuration contains a list of bonus hints for all players. This is the number of entries
  // that the player has already received.
  std::uint16_t lastHintsCompensationArraySize = 0;

  bool operator==(const HintsSerializableData&) const = default;
};

// "smart_hints.dat": when and how often the game has promoted the smart hint, which explains the next step.
struct SmartHintsData {
  std::int64_t PromoLastShow = 0;  // in the format of base::ToPackedDate; 0 if never
  int PromoShowCount = 0;
  bool IsMigrated = false;

  bool operator==(const SmartHintsData&) const = default;
};

template <>
struct Record<GameLoadData> {
  static constexpr RecordInfo Info{.name = "GameLoadData", .classId = 2};
  static constexpr std::tuple Fields{
      Field{1, &GameLoadData::LoadGameScene}, Field{2, &GameLoadData::IsDcLevel},
      Field{3, &GameLoadData::IsMathPuzzle}, Field{4, &GameLoadData::IsSudokuOfTheDay},
      Field{5, &GameLoadData::DcDate}};
};

template <>
struct Record<GameQuitData> {
  static constexpr RecordInfo Info{.name = "GameQuitData", .classId = 1, .payloadType = 35};
  static constexpr std::tuple Fields{Field{1, &GameQuitData::EnterInBackground},
                                     Field{2, &GameQuitData::IsPaused}, Field{3, &GameQuitData::Data},
                                     Field{4, &GameQuitData::IsMigrated}};
};

template <>
struct Record<HintsSerializableData> {
  static constexpr RecordInfo Info{.name = "HintsSerializableData", .classId = 40, .payloadType = 4};
  static constexpr std::tuple Fields{Field{1, &HintsSerializableData::hintsAmount},
                                     Field{2, &HintsSerializableData::lastHintsCompensationArraySize}};
};

template <>
struct Record<SmartHintsData> {
  static constexpr RecordInfo Info{.name = "SmartHintsData", .classId = 1, .payloadType = 34};
  static constexpr std::tuple Fields{Field{1, &SmartHintsData::PromoLastShow},
                                     Field{2, &SmartHintsData::PromoShowCount},
                                     Field{3, &SmartHintsData::IsMigrated}};
};

}  // namespace serialization
