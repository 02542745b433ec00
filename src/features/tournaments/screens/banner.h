// The tournament's banner on the main menu. The tournament's pack provides its content.
#pragma once

#include <string>

#include "features/tournaments/screens/base_banner.h"
#include "features/tournaments/tournaments_controller.h"
#include "ui/controls/vard_button.h"
#include "ui/texts/countdown_text.h"
#include "ui/texts/localized_text.h"

namespace tournaments {

class TournamentsBannerView final : public engine::Component {
 public:
  // Fields (don't rename them, because players may have downloaded the layout before an update):
  //
  //   button, timer, badge, score
  //   invitation: looks like a button, and invites the player to play or to see the results. Hidden while the
  //     banner shows the player's score
  //   points: the second line of the score
  //   active: a node that is only shown while the tournament is running
  //   finished: a node that is shown afterwards
  void Describe(engine::Fields& fields) override;

  void UpdateTexts(const TournamentEvent& tournament, const std::string& scoreKey);
  void StartTimer(const SharedTournament& tournament);
  void StopTimer() { _timer->Stop(); }
  void EnableActiveState(bool isActive);
  base::Signal<>& Clicked() const { return _button->Clicked; }

  std::string EventId;

 private:
  base::Ref<ui::VardButton> _button;
  base::Ref<ui::Countdown> _timer;
  base::Ref<engine::Node> _badge;
  base::Ref<engine::Node> _activeState;
  base::Ref<engine::Node> _finishedState;
  base::Ref<engine::Node> _invitation;
  base::Ref<ui::LocalizedText> _score;
  base::Ref<engine::Node> _pointsLabel;
};

// Shows a countdown while the tournament is running. If the banner was shown before the end of the
// tournament, it stays visible afterwards (state ActiveStub), without the countdown.
//
// UpdateBannerState chooses the state. If it has changed, BaseBanner starts the animation and calls
// OnStateUpdated, which creates the content or updates it.
class TournamentsBanner final : public BaseBanner {
 public:
  void SetBannerAllowed(bool isAllowed);

 private:
  void OnInitialize() override;
  void OnSubscribe() override;
  void OnUnsubscribe() override { _whileSubscribed.Clear(); }
  void OnFocused() override;
  void OnStateUpdated() override;
  void UpdateBannerState() override;
  bool HasBannerView() const override { return bool(_bannerView); }

  SharedTournament CurrentTournament() const;
  BannerState CalculateBannerState() const;  // the state that the current tournament needs
  void OnTournamentUpdated();
  bool ValidateBannerView(const TournamentEvent& tournament);  // returns false if there is no template
  void UpdateBannerView(const SharedTournament& tournament);
  void DestroyCurrentBannerView();

  base::Ref<TournamentsController> _controller;
  base::Ref<TournamentsBannerView> _bannerView;
  bool _isBannerAllowed = false;
  base::Scope _whileSubscribed;
};

}  // namespace tournaments
