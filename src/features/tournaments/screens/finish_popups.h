// The popups that are shown after the calibration (the levels before the player is placed on a leaderboard),
// and after tournaments in which the player has won at most one trophy.
#pragma once

#include "features/tournaments/rules/analytics.h"
#include "features/tournaments/screens/award_page_view.h"
#include "features/tournaments/screens/ui_settings.h"
#include "ui/popups/finish_popup.h"

namespace tournaments {

class FinishPopUpBase : public ui::FinishPopup {
 protected:
  // `analyticsScreen` is the popup's name in analytics. If it is empty, nothing is reported.
  void OpenPopup(const char* screenId, std::optional<PopupType> analyticsScreen,
                 const TournamentUISettings& settings, std::string text = {});
};

class TournamentsNextTimePopUpVc final : public FinishPopUpBase, public ui::IOpen<TournamentUISettings> {
 public:
  void Open(TournamentUISettings settings) override;
};

class TournamentsCalibrationFinishedPopUpVc final : public FinishPopUpBase,
                                                    public ui::IOpen<TournamentUISettings> {
 public:
  void Open(TournamentUISettings settings) override;
};

class TournamentsFinishedWithAward final : public FinishPopUpBase,
                                           public ui::IOpen<TournamentAwardPopUpSettings> {
 public:
  void Describe(engine::Fields& fields) override;  // Fields: medal; plus those of FinishPopup
  void Open(TournamentAwardPopUpSettings settings) override;

 private:
  void HideLogic(ui::Action onComplete) override;

  base::Ref<TournamentsAwardPageView> _medalView;
};

}  // namespace tournaments
