// The event screen of a running team race. The standings aren't updated while it is open.
#pragma once

#include "base/terms/window_ids.h"
#include "features/events/screens/event_screen.h"
#include "features/team_race/screens/race_field.h"
#include "features/team_race/screens/race_leaderboard.h"
#include "features/team_race/screens/race_timer.h"
#include "features/team_race/terms.h"
#include "ui/controls/clicks.h"

namespace engine {
class SnapPager;
}
namespace ui {
class SegmentedControls;
}

namespace team_race {

// What the screen needs to know when it opens; TeamRaceUi::OpenScreen() fills it.
struct TeamRaceScreenData {
  // Shared, so the event stays alive as long as the screen holds this data.
  std::shared_ptr<TeamRaceEvent> Event;
  // Goes into the analytics and decides where leaving leads: g_event_winscreen returns to the win
  // screen, any other value opens the start screen.
  std::string Placement;
  // True if the screen was opened offline. OnReady() resets it when it shows the alert.
  bool ShowNoInternetAlert = false;
};

class TeamRaceEventScreenController final : public events::EventScreen, public ui::IOpen<TeamRaceScreenData> {
 public:
  // Fields, in addition to those of the base class: back, info, play, tabs, pager, field, leaderboard, timer.
  void Describe(engine::Fields& fields) override;
  std::string ScreenId() const override { return std::string(base::WindowsId::TeamRaceEventScreen); }
  ui::StatusBarRules GetStatusBarRules() const override {
    return {.darkBackground = ui::StatusBarRules::DarkBackground::ForAllAbove};
  }
  // Has to come before the methods that use Event(); until then FindEvent() returns null.
  void Open(TeamRaceScreenData data) override { _data = std::move(data); }

 private:
  const events::EventInstance* FindEvent() const override;
  void ShowEvent() override;
  void HideEvent() override;
  void SubscribeToButtons() override;
  void OnUnsubscribe() override;
  void OnReady() override;
  void OnBackButton() override;

  // Dereferences without a check, so it needs an Open() with a non-null event.
  TeamRaceEvent& Event() const { return *_data.Event; }
  void FillScreen();
  engine::Routine ShowFirstTutorial();
  void OnBack();
  void OnTabClick(int index);
  void ShowTab(int index);
  void ReturnToPreviousScreen() const;
  const char* GetScreenType() const;

  base::Ref<ui::VardButton> _back;
  base::Ref<ui::VardButton> _info;
  base::Ref<ui::VardButton> _play;
  base::Ref<ui::SegmentedControls> _tabs;
  base::Ref<engine::SnapPager> _pager;
  base::Ref<TeamRaceEventScreenField> _field;
  base::Ref<TeamRaceTabLeaderboard> _leaderboard;
  base::Ref<TeamRaceUiTimer> _timer;
  TeamRaceScreenData _data;
  // Filled by SubscribeToButtons(), emptied by OnUnsubscribe().
  ui::Clicks _clicks;
  // Listeners on the event and the pager, which live from ShowEvent() to HideEvent().
  base::Scope _shownSubscriptions;
};

}  // namespace team_race
