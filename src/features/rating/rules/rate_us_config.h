// When the player is asked for a rating. config/rating has the defaults, the remote configuration the last
// word.
#pragma once

#include <vector>

#include "core/settings/config_controller.h"
#include "engine/scene/fields.h"

namespace rating {

struct RateUsConfig {
  static constexpr std::string_view RecordName = "RateUsConfig";

  bool IsEnabled = true;
  std::vector<int> Impressions;  // the numbers of wins at which the first prompts are due
  int Interval = 0;              // wins from one of the later prompts to the next
  // Failures allowed on the level just won, and in all on so many levels before it; below 0: any number.
  int PrevLevelCounted = 0;
  int ActualLevelError = 0;
  int PrevLevelError = 0;
  // Days of silence; 0 or less: none.
  int DaysAfterRate = 0;
  int DaysAfterCrash = 0;
  int DaysAfterAnr = 0;
  bool CustomUiForAndroid = true;  // our own window, else the system's dialog
  int CustomSortingOrder = 10;

  void Describe(engine::Fields& fields);
  RateUsConfig With(const core::IConfigController& remote) const;
};

}  // namespace rating
