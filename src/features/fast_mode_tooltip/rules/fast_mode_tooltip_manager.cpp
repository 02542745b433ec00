/*
 * Counts correct taps in a row and requests the tooltip when there are enough. The run of taps,
 * its level, the last display time and the number of displays are kept in the store, so they carry
 * over to a new instance. Once the display limit is reached, neither the constructor nor a tap
 * changes anything.
 */
#include "features/fast_mode_tooltip/rules/fast_mode_tooltip_manager.h"

#include "base/number_text.h"

namespace fast_mode_tooltip {

namespace {
constexpr std::string_view KeyShowTooltipDate = "fast_mode_tooltip_show";  // UTC ticks
constexpr std::string_view KeyShowTooltipCount = "fast_mode_tooltip_count";
constexpr std::string_view KeyTooltipTapSequence = "fast_mode_tooltip_tap_sequence";
constexpr std::string_view KeyTooltipSequenceLevel = "fast_mode_tooltip_sequence_level";
constexpr int MaximumShowCount = 3;
}  // namespace

FastModeTooltipManager::FastModeTooltipManager(Services services, int levelId, int maxCorrectTaps)
    : _services(std::move(services)), _maxCorrectTaps(maxCorrectTaps) {
  if (HasReachedShowLimit()) return;
  core::IDataProvider& savedData = _services.Store;
  // If 2 taps were saved in level 12, a new instance for level 12 continues from 2, while one for
  // level 13 starts from 0.
  if (savedData.GetValue(KeyTooltipSequenceLevel, 0) == levelId)
    _tapSequence = savedData.GetCount(KeyTooltipTapSequence);
  savedData.SetValue(KeyTooltipSequenceLevel, levelId);
  savedData.SetValue(KeyTooltipTapSequence, _tapSequence);  // 0 if the stored taps were in another level
}

void FastModeTooltipManager::OnCellClick(bool isCorrect) {
  if (HasReachedShowLimit()) return;
  _tapSequence = isCorrect ? _tapSequence + 1 : 0;
  const bool isTooltipDue = isCorrect && _tapSequence >= _maxCorrectTaps;
  // With a maximum of 3, the third correct tap makes a request. A refusal keeps the run at 3, so
  // the next correct tap reaches 4 and asks again; a wrong tap still resets it to 0.
  if (isTooltipDue)
    _tapSequence = TryShowTooltip() ? 0 : _maxCorrectTaps;  // try again after the next correct tap
  _services.Store.SetValue(KeyTooltipTapSequence, _tapSequence);
}

void FastModeTooltipManager::OnFastModeChosen() {
  // Filling the count to its limit stops the tooltip for good, since nothing here lowers it.
  _services.Store.SetValue(KeyShowTooltipCount, MaximumShowCount);
}

bool FastModeTooltipManager::HasReachedShowLimit() const {
  return _services.Store.GetValue(KeyShowTooltipCount, 0) >= MaximumShowCount;
}

bool FastModeTooltipManager::HasWaitedLongEnough() const {
  const auto lastShowTicks =
      base::ParseNumber<std::int64_t>(_services.Store.GetValue<std::string>(KeyShowTooltipDate));
  // A missing or unreadable date counts as a long enough wait.
  return !lastShowTicks || *lastShowTicks <= _services.Clock.UtcNow().AddDays(-1).Ticks();
}

bool FastModeTooltipManager::TryShowTooltip() {
  // The wait is checked first because TryShow displays the tooltip as well as testing for it. A
  // refusal uses up none of the permitted displays.
  if (!HasWaitedLongEnough() || !_services.TryShow()) return false;
  core::IDataProvider& savedData = _services.Store;
  savedData.SetValue(KeyShowTooltipDate, std::to_string(_services.Clock.UtcNow().Ticks()));
  savedData.SetValue(KeyShowTooltipCount, savedData.GetCount(KeyShowTooltipCount) + 1);
  return true;
}

}  // namespace fast_mode_tooltip
