// Shows how many levels are left in the calibration, which is the phase before the player is placed on a
// leaderboard.
#pragma once

#include "features/tournaments/screens/tournaments_screen.h"
#include "ui/texts/localized_text.h"

namespace tournaments {

class TournamentsCalibrationScreenController final : public TournamentsScreen {
 public:
  void Describe(engine::Fields& fields) override;  // Fields: description; plus those of TournamentsScreen
  std::string ScreenId() const override { return "tournaments_calibration"; }
  void Open(TournamentUISettings settings) override;

 private:
  PopupType AnalyticsScreen() const override { return PopupType::tr_calibration; }
  void ShowContent() override;

  base::Ref<ui::LocalizedText> _description;
};

}  // namespace tournaments
