/*
 * Keeps the number of hints in range and mirrors it to the file. The controller first copies the
 * stored number into the shared HintsData, then saves it again on each change signal.
 */
#include "game/levels/saves/hints_data.h"

#include <algorithm>

namespace game {

void HintsData::SetHintsCount(int count) {
  _hintsCount = std::clamp(count, 0, MaxCount);
  CountChanged.Invoke();
}

void HintsData::UseHint() {
  if (HasExtraHints()) AddHints(-1);
}

HintsDataSerializationController::HintsDataSerializationController(base::Path file, HintsData& hints)
    : _file(std::move(file)), _hints(hints) {
  // Runs before the subscription, so loading doesn't cause a write.
  _hints.SetHintsCount(_file.Get().hintsAmount);
  _changed = _hints.CountChanged.Subscribe([this] {
    // The clamp in SetHintsCount keeps this cast from losing digits.
    _file.Change([this](auto& data) { data.hintsAmount = static_cast<std::uint16_t>(_hints.HintsCount()); });
  });
}

void HintsDataSerializationController::AddBonusHints(int hintCount, int bonusListLength) {
  _file.EditWithoutSaving().lastHintsCompensationArraySize =
      static_cast<std::uint16_t>(std::clamp(bonusListLength, 0, HintsData::MaxCount));
  // This raises CountChanged, and the handler of that signal saves both values.
  _hints.AddHints(hintCount);
}

}  // namespace game
