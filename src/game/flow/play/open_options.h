// Opens the options window and reports this to analytics.
#pragma once

#include "game/flow/hooks/window_records.h"
#include "platform/analytics/vardimont_analytics.h"
#include "ui/transitions/page_transitions.h"
#include "ui/windows/windows_by_record.h"

namespace game {

inline void OpenOptions(ui::WindowsManager& windows, OptionsWindowModel model) {
  platform::VardimontAnalytics::Create("app_settings_click").Send();
  ui::OpenFor(windows, std::move(model), windows.IsTablet(),
              ui::MakePageTransition(windows, ui::PageChange::OpenFirstPage));
}

}  // namespace game
