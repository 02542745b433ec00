// The hints that the player owns beside those of a game: given to them, kept from game to game, spent first.
#pragma once

#include "base/signal.h"
#include "core/saves/save_file.h"
#include "serialization/records/session.h"

namespace game {

// Between 0 and what the file holds.
class HintsData {
 public:
  static constexpr int Most = 65535;

  int HintsCount() const { return _hintsCount; }
  void SetHintsCount(int count);
  bool HasExtraHints() const { return _hintsCount > 0; }
  void AddHints(int count) { SetHintsCount(_hintsCount + count); }
  void UseHint();  // nothing when there is none

  base::Signal<> CountChanged;  // also when it is set to what it is

 private:
  int _hintsCount = 0;
};

// Keeps them in "hints.dat".
class HintsDataSerializationController {
 public:
  HintsDataSerializationController(base::Path file, HintsData& hints);

  // How much of the list of remote gifts the player has got.
  int LastHintsCompensationArraySize() const { return _file.Get().lastHintsCompensationArraySize; }
  // Both in one write, so that a gift is neither lost nor given twice.
  void AddCompensation(int hints, int arraySize);

 private:
  core::SaveFile<serialization::HintsSerializableData> _file;
  HintsData& _hints;
  base::Subscription _changed;
};

}  // namespace game
