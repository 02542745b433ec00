#include "features/tournaments/screens/widget.h"

#include "features/tournaments/event_controller.h"
#include "features/tournaments/screens/texts.h"
#include "features/tournaments/screens/ui_controller.h"
#include "ui/texts/localization_controller.h"
#include "ui/texts/plain_text.h"

namespace tournaments {

void WidgetPositionRow::Describe(engine::Fields& fields) {
  fields("label", _label);
  fields("value", _value);
  fields("offline", _offlineIcon);
  fields("delta", _delta);
  fields("up", _up);
  fields("down", _down);
}

void WidgetPositionRow::Show(const char* nameKey, int value, int placesGained, bool isWaitingForServer) {
  _label->SetKey(nameKey);
  _offlineIcon->SetActive(isWaitingForServer);
  _value->node().SetActive(!isWaitingForServer);
  _value->SetText(ui::ToDisplayText(value));
  // Only show the change together with the new place.
  if (isWaitingForServer) placesGained = 0;
  _up->SetActive(placesGained > 0);
  _down->SetActive(placesGained < 0);
  _delta->node().SetActive(placesGained != 0);
  _delta->SetText(ui::ToDisplayText(std::abs(placesGained)));
  const engine::Node& arrow = placesGained > 0 ? *_up : *_down;
  _delta->SetColour(arrow.Get<engine::Image>()->GetColour());
}

// --- the card

void TournamentsWidgetController::Describe(engine::Fields& fields) {
  fields("group", _group);
  fields("content", _content);
  fields("title", _title);
  fields("seeAll", _seeAllButton);
  fields("head", _header);
  fields("calibration", _calibrationContent);
  fields("calibrationText", _calibrationText);
  fields("calibrationOffline", _calibrationOffline);
  fields("positions", _positionsContent);
  fields("row1", _upperRow);
  fields("row2", _lowerRow);
}

void TournamentsWidgetController::Subscribe() {
  if (!_controller) return;
  _seeAllSubscription = _seeAllButton->Subscribe(base::CatchExceptions([this] {
    _controller->RequestClickSound();
    _controller->UiController().OnWidgetClicked();
  }));
}

bool TournamentsWidgetController::GetWidgetStateOnShow() const {
  return _controller && _controller->EventController().HasActiveAndVisibleTournament();
}

void TournamentsWidgetController::Show() {
  node().SetActive(GetWidgetStateOnShow());
  if (!node().IsSelfActive()) return OnHide.Invoke();
  UpdateTournamentStats();
  _tournamentSubscription =
      _controller->TournamentUpdated.Subscribe(base::CatchExceptions([this] { UpdateTournamentStats(); }));
  OnShow.Invoke();
}

void TournamentsWidgetController::Hide() {
  _tournamentSubscription = {};
  OnHide.Invoke();
}

void TournamentsWidgetController::UpdateTournamentStats() {
  const SharedTournament tournament = _controller->CurrentTournament();
  _seeAllButton->node().SetActive(tournament && tournament->State() == TournamentState::Active);
  // If the tournament has been removed, keep showing its last values and ignore all further updates. The next
  // tournament has nothing to do with the level that was just won.
  if (!tournament) return _tournamentSubscription.Dispose();

  _title->SetKey(tournament->LeaderboardCount() > 1 ? "tournaments_widget_title_1"
                                                    : "tournaments_widget_title");
  const bool isCalibrated = tournament->IsCalibrated();
  _positionsContent->node().SetActive(isCalibrated);
  _calibrationContent->node().SetActive(!isCalibrated);
  if (isCalibrated)
    ShowPositions(*tournament);
  else
    ShowCalibration(*tournament);

  const engine::LayoutElement& shownContent = isCalibrated ? *_positionsContent : *_calibrationContent;
  SetCardHeight(_header->Preferred().y + shownContent.Preferred().y);
  OnWidgetStateChanged.Invoke();
}

void TournamentsWidgetController::SetCardHeight(float height) {
  auto* card = node().Get<engine::LayoutElement>();
  if (!card) return;
  card->SetMinimum({card->Minimum().x, height});
  card->SetPreferred({card->Preferred().x, height});
}

void TournamentsWidgetController::ShowCalibration(const TournamentEvent& tournament) {
  const TournamentsSettings& settings = _controller->Settings();
  const int levelsLeft = tournament.CalibrationGamesLeft();
  std::string textKey =
      levelsLeft == 1 ? settings.WidgetCalibrationSingleLevelKey : settings.WidgetCalibrationLevelKey;
  if (tournament.WaitingForUpdate()) textKey = "tournaments_widget_calibration_no_internet";
  _calibrationOffline->SetActive(tournament.WaitingForUpdate());
  _calibrationText->SetText(ui::ToDisplayText(
      FormatGamesLeft(ui::LocalizationController::Instance()->GetValueByKey(textKey), levelsLeft)));
}

void TournamentsWidgetController::ShowPositions(const TournamentEvent& tournament) {
  if (!tournament.HasLeaderboards()) return;
  const auto showRank = [&](WidgetPositionRow& row, const char* textKey, int boardIndex) {
    row.Show(textKey, tournament.GetPlayerRank(boardIndex) + 1, tournament.GetRankDelta(boardIndex),
             tournament.WaitingForUpdate());
  };
  if (tournament.LeaderboardCount() == 1) {
    constexpr int placesGained = 0;
    constexpr bool isWaitingForServer = false;
    showRank(*_upperRow, "tournaments_widget_position", TournamentEvent::TotalScoreBoard);
    return _lowerRow->Show("tournaments_widget_score", tournament.LocalTotalScore(), placesGained,
                           isWaitingForServer);
  }
  showRank(*_upperRow, "tournaments_widget_total_score", TournamentEvent::TotalScoreBoard);
  showRank(*_lowerRow, "tournaments_widget_best_score", TournamentEvent::BestScoreBoard);
}

}  // namespace tournaments
