#include "features/tournaments/screens/widget.h"

#include "features/tournaments/event_controller.h"
#include "features/tournaments/screens/texts.h"
#include "features/tournaments/screens/theme_keys.h"
#include "features/tournaments/screens/ui_controller.h"
#include "ui/texts/localization_controller.h"
#include "ui/texts/plain_text.h"

namespace tournaments {

void WidgetPositionRow::Describe(engine::Fields& fields) {
  fields("label", _label);
  fields("value", _value);
  fields("offline", _offline);
  fields("delta", _delta);
  fields("up", _up);
  fields("down", _down);
}

void WidgetPositionRow::Show(const char* nameKey, int value, int delta, bool isWaiting) {
  using enum TournamentsThemeColorsKey;
  _label->SetKey(nameKey);
  _offline->SetActive(isWaiting);
  _value->node().SetActive(!isWaiting);
  _value->SetText(ui::ToDisplayText(std::to_string(value)));
  if (isWaiting) delta = 0;
  _up->SetActive(delta > 0);
  _down->SetActive(delta < 0);
  _delta->node().SetActive(delta != 0);
  _delta->SetText(ui::ToDisplayText(std::to_string(std::abs(delta))));
  _delta->SetColour(ColourOf(delta > 0 ? tn_widget_asc : tn_widget_desc));
}

// --- the card

void TournamentsWidgetController::Describe(engine::Fields& fields) {
  fields("group", _group);
  fields("content", _content);
  fields("title", _title);
  fields("seeAll", _seeAll);
  fields("head", _head);
  fields("calibration", _calibration);
  fields("calibrationText", _calibrationText);
  fields("calibrationOffline", _calibrationOffline);
  fields("positions", _positions);
  fields("row1", _row1);
  fields("row2", _row2);
}

void TournamentsWidgetController::Subscribe() {
  if (!_controller) return;
  _onSeeAll = _seeAll->Subscribe(base::CatchExceptions([this] {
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
  _updates =
      _controller->TournamentUpdated.Subscribe(base::CatchExceptions([this] { UpdateTournamentStats(); }));
  OnShow.Invoke();
}

void TournamentsWidgetController::Hide() {
  _updates = {};
  OnHide.Invoke();
}

void TournamentsWidgetController::UpdateTournamentStats() {
  const SharedTournament tournament = _controller->CurrentTournament();
  _seeAll->node().SetActive(tournament && tournament->State() == TournamentState::Active);
  // If the tournament has been removed, keep showing its last values and ignore all further updates. The next
  // tournament has nothing to do with the level that was just won.
  if (!tournament) return _updates.Dispose();

  _title->SetKey(tournament->BoardsCount() > 1 ? "tournaments_widget_title_1" : "tournaments_widget_title");
  const bool isCalibrated = tournament->IsCalibrated();
  _positions->node().SetActive(isCalibrated);
  _calibration->node().SetActive(!isCalibrated);
  isCalibrated ? ShowPositions(*tournament) : ShowCalibration(*tournament);

  const float height = _head->Preferred().y + (isCalibrated ? _positions : _calibration)->Preferred().y;
  if (auto* card = node().Get<engine::LayoutElement>()) {
    card->SetMinimum({card->Minimum().x, height});
    card->SetPreferred({card->Preferred().x, height});
  }
  OnWidgetStateChanged.Invoke();
}

void TournamentsWidgetController::ShowCalibration(const TournamentEvent& tournament) {
  const TournamentsSettings& keys = _controller->Settings();
  const int count = tournament.CalibrationGamesLeft();
  const std::string key = tournament.WaitingForUpdate() ? "tournaments_widget_calibration_no_internet"
                          : count == 1                  ? keys.WidgetCalibrationSingleLevelKey
                                                        : keys.WidgetCalibrationLevelKey;
  _calibrationOffline->SetActive(tournament.WaitingForUpdate());
  _calibrationText->SetText(
      ui::ToDisplayText(PlainGamesLeft(ui::LocalizationController::Instance()->GetValueByKey(key), count)));
}

void TournamentsWidgetController::ShowPositions(const TournamentEvent& tournament) {
  if (!tournament.HasLeaderboards()) return;
  const auto showPlace = [&](WidgetPositionRow& row, const char* key, int board) {
    row.Show(key, tournament.GetPlayerRank(board) + 1, tournament.GetRankDelta(board),
             tournament.WaitingForUpdate());
  };
  if (tournament.BoardsCount() == 1) {
    showPlace(*_row1, "tournaments_widget_position", 0);
    return _row2->Show("tournaments_widget_score", tournament.LocalTotalScore(), 0, false);
  }
  showPlace(*_row1, "tournaments_widget_total_score", 0);
  showPlace(*_row2, "tournaments_widget_best_score", 1);
}

}  // namespace tournaments
