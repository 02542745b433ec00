// The number of hints that the player owns. They can be used in any level.
#pragma once

#include "base/signal.h"
#include "core/saves/save_file.h"
#include "serialization/record.h"

namespace game {

// "hints.dat": how many hints the player has, not counting those that come with each level.
struct HintsSerializableData {
  std::uint16_t hintsAmount = 0;  // HintsData clamps it to 0..65535
  // The remote configuration contains a list of bonus hints for all players. This is the number of entries
  // that the player has already received.
  std::uint16_t lastHintsCompensationArraySize = 0;

  bool operator==(const HintsSerializableData&) const = default;
};

}  // namespace game

template <>
struct serialization::Record<game::HintsSerializableData> {
  using Data = game::HintsSerializableData;
  static constexpr RecordInfo Info{.name = "HintsSerializableData", .classId = 40, .payloadType = 4};
  static constexpr std::tuple Fields{Field{1, &Data::hintsAmount},
                                     Field{2, &Data::lastHintsCompensationArraySize}};
};

namespace game {

// The number of hints is always between 0 and `MaxCount`, the largest number that the file can store.
class HintsData {
 public:
  static constexpr int MaxCount = 65535;

  int HintsCount() const { return _hintsCount; }
  void SetHintsCount(int count);
  bool HasExtraHints() const { return _hintsCount > 0; }
  void AddHints(int count) { SetHintsCount(_hintsCount + count); }
  void UseHint();  // does nothing if there are no hints

  base::Signal<> CountChanged;  // raised even if the number stays the same

 private:
  int _hintsCount = 0;
};

// Stores the player's hints in "hints.dat".
class HintsDataSerializationController {
 public:
  HintsDataSerializationController(base::Path file, HintsData& hints);

  // The remote configuration contains a growing list of bonus hints. Returns how many of its entries the
  // player has already received.
  int LastHintsCompensationArraySize() const { return _file.Get().lastHintsCompensationArraySize; }
  // Adds the hints and stores the new length of the list in a single write, so that no bonus is lost or given
  // twice.
  void AddBonusHints(int hintCount, int bonusListLength);

 private:
  core::SaveFile<HintsSerializableData> _file;
  HintsData& _hints;
  base::Subscription _changed;
};

}  // namespace game
