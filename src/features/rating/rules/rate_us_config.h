// Settings that decide when the player is asked for a rating. The defaults are in config/rating. The remote
// configuration can override them.
#pragma once

#include <vector>

#include "core/settings/config_controller.h"
#include "engine/scene/fields.h"

namespace rating {

struct RateUsConfig {
  static constexpr std::string_view RecordName = "RateUsConfig";

  bool IsEnabled = true;
  // The numbers of wins at which the first prompts are due.
  std::vector<int> Impressions;
  // The number of wins between two prompts, after all `Impressions` have been used.
  int Interval = 0;
  // How many lost levels are allowed: `ActualLevelError` directly before the last win, and `PrevLevelError`
  // in total before the wins that preceded it. `PrevLevelCounted` is the number of these earlier wins. A
  // negative limit allows any number.
  int PrevLevelCounted = 0;
  int ActualLevelError = 0;
  int PrevLevelError = 0;
  // For how many days no prompt is shown after the last prompt, crash or freeze. 0 or less means no such
  // pause.
  int DaysAfterRate = 0;
  int DaysAfterCrash = 0;
  int DaysAfterAnr = 0;
  bool CustomUiForAndroid = true;  // our own window; if false, the system's dialog
  int CustomSortingOrder = 10;

  void Describe(engine::Fields& fields);
  RateUsConfig With(const core::IConfigController& remote) const;
};

}  // namespace rating
