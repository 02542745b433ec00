// The team race's widget on the win screen. It shows the five teams once the server has received the new
// score.
#pragma once

#include "features/events/screens/win_screen_widget.h"
#include "features/team_race/rules/standings.h"
#include "features/team_race/screens/race_medal.h"
#include "features/team_race/screens/race_rocket.h"
#include "features/team_race/screens/race_timer.h"
#include "ui/controls/clicks.h"

namespace team_race {

class TeamRaceWinScreenWidgetItem final : public engine::Component {
 public:
  // Fields: rocket, medal, score, own and other (backgrounds for the player's team and for other teams).
  void Describe(engine::Fields& fields) override;
  void Show(const TeamRaceEvent& event, const RankedTeam& team);

 private:
  base::Ref<TeamRaceRocket> _rocket;
  base::Ref<TeamRaceMedal> _medal;
  base::Ref<engine::Text> _score;
  base::Ref<engine::Node> _playerTeamBackground;
  base::Ref<engine::Node> _otherTeamBackground;
};

class TeamRaceWinScreenWidget final : public events::EventWinScreenWidgetBase {
 public:
  // Fields: group, card, button, retry, timer, teams, loading, offline.
  void Describe(engine::Fields& fields) override;
  engine::OpacityGroup& Group() const override { return *_group; }
  engine::Node& ContentParent() const override { return *_card; }
  bool GetWidgetStateOnShow() const override;
  float HeightThatCanBeHidden() const override { return 116; }  // everything below the title

  void Subscribe() override;
  void Unsubscribe() override { _clicks.Clear(); }
  void Show() override;
  void Hide() override;

 private:
  enum class Content { Teams, Loading, Offline };
  bool CanShow() const;
  Content FindContent() const;
  void UpdateView();  // hides the widget if there is nothing to show anymore
  void ShowContent(Content content);
  void UpdateViewAfterLoading();
  void ShowTeams();
  void OnClick();
  void OnRetryClick();

  base::Ref<engine::OpacityGroup> _group;
  base::Ref<engine::Node> _card;
  base::Ref<ui::VardButton> _button;
  base::Ref<ui::VardButton> _retryButton;
  base::Ref<TeamRaceUiTimer> _timer;
  base::Ref<engine::Node> _content;
  base::Ref<engine::Node> _contentLoading;
  base::Ref<engine::Node> _contentNoInternet;
  ui::Clicks _clicks;
  base::Scope _loadingSubscriptions;
};

}  // namespace team_race
