#include "features/puzzle_of_the_day/screens/leaderboard_view.h"

#include "core/services/project_context.h"
#include "engine/canvas/groups.h"
#include "engine/scene/fields.h"
#include "features/puzzle_of_the_day/screens/texts.h"
#include "ui/themes/game_theme_manager.h"

namespace puzzle_of_the_day {

using core::ProjectContext;

namespace {

constexpr float StandardTopOffset = 9;
constexpr float FillerTopOffset = 25;
constexpr float ScoreSideOffset = 40;  // space between the widest place number and the names

const ui::ColorsData::SudokuOfTheDay& BoardColours() {
  return ProjectContext::Get<ui::GameThemeManager>().CurrentThemePalette().SudokuOfTheDay;
}

void ShowNameAndTime(const LeaderboardPlayerData& entry, ui::LocalizedText& name, ui::LocalizedText& time) {
  name.SetKey(entry.IsPlayer ? "sd_leaderboard_me" : "");
  if (!entry.IsPlayer) name.SetText(entry.Name);
  time.SetText(TimeText(ProjectContext::Get<ui::LocalizationController>(), entry.Time));
}

}  // namespace

// --- podium

void LeaderboardPlayerTopEntryView::Describe(engine::Fields& fields) {
  fields("background", _background);
  fields("name", _playerName);
  fields("score", _score);
  fields("border", _border);
  fields("filler", _fillerObject);
}

void LeaderboardPlayerTopEntryView::Show(const LeaderboardPlayerData* entry) {
  const bool isPlayer = entry && entry->IsPlayer;
  _background->SetColour(isPlayer ? BoardColours().LeaderboardTopMyEntryBackground
                                  : BoardColours().LeaderboardTopEntryBackground);
  _border->SetActive(isPlayer);
  _fillerObject->SetActive(!entry);
  _playerName->node().SetActive(entry != nullptr);
  _score->node().SetActive(entry != nullptr);
  if (entry) ShowNameAndTime(*entry, *_playerName, *_score);
}

// --- row

void LeaderboardPlayerEntryView::Describe(engine::Fields& fields) {
  fields("place", _place);
  fields("name", _playerName);
  fields("score", _score);
  fields("highlight", _highlight);
  fields("divider", _divider);
}

void LeaderboardPlayerEntryView::Show(const LeaderboardPlayerData& entry, LeaderboardType type, bool isLast) {
  _highlight->SetActive(entry.IsPlayer);
  _divider->SetActive(!entry.IsPlayer && !isLast);
  for (const auto& text : {_place, _playerName, _score}) {
    text->SetFontStyle(entry.IsPlayer ? ui::ProjectFontStyle::BodyBlack : ui::ProjectFontStyle::BodyDefault);
    text->SetColour(entry.IsPlayer ? BoardColours().LeaderboardTextPlayer : BoardColours().LeaderboardText);
  }
  _place->SetText(PlaceText(ProjectContext::Get<ui::LocalizationController>(), entry.GetPlace(type).Place));
  ShowNameAndTime(entry, *_playerName, *_score);
}

void LeaderboardPlayerEntryView::SetPlaceColumn(float width) {
  for (engine::Node* part : {&_playerName->node(), _divider.Get()})
    part->SetLowerLeftOffset({width, part->LowerLeftOffset().y});
}

// --- window

void SudokuOfTheDayLeaderboardView::Describe(engine::Fields& fields) {
  BaseWindowView::Describe(fields);
  fields("back", BackButton);
  fields("info", InfoButton);
  fields("date", DateText);
  fields("tabs", Tabs);
  fields("connection", Connection);
  fields("top", _topViews);
  fields("list", _leaderboardObject);
  fields("rows", _playersContainer);
  fields("row", _rowTemplate);
  fields("filler", _fillerObject);
  fields("empty", _emptyObject);
}

void SudokuOfTheDayLeaderboardView::ShowBoard(const LeaderboardData* board) {
  const bool hasEntries = board && board->Players.size() >= _topViews.size();
  Connection->SetActive(!board);
  _emptyObject->SetActive(board && !hasEntries);
  _leaderboardObject->SetActive(hasEntries);
  _fillerObject->SetActive(hasEntries && !board->IsTopFour());
  for (std::size_t i = 0; i < _topViews.size(); ++i)
    _topViews[i]->Show(hasEntries ? &board->Players[i] : nullptr);
  if (hasEntries) ShowRows(*board);
}

void SudokuOfTheDayLeaderboardView::ShowRows(const LeaderboardData& board) {
  _playersContainer->SetUpperRightOffset({0, board.IsTopFour() ? -StandardTopOffset : -FillerTopOffset});
  const std::size_t count = MakeRowsThatFit(board.Players.size() - TopSpots);
  float placeWidth = 0;
  for (std::size_t i = 0; i < _playerViews.size(); ++i) {
    _playerViews[i]->node().SetActive(i < count);
    if (i >= count) continue;
    _playerViews[i]->Show(board.Players[TopSpots + i], board.Type, i + 1 == count);
    placeWidth = std::max(placeWidth, _playerViews[i]->PlaceWidth());
  }
  for (const auto& row : _playerViews) row->SetPlaceColumn(placeWidth + ScoreSideOffset);
}

// Always creates the first row, because its height determines how many rows fit.
std::size_t SudokuOfTheDayLeaderboardView::MakeRowsThatFit(std::size_t atMost) {
  const auto add = [this] {
    _playerViews.emplace_back(&_rowTemplate.Make<LeaderboardPlayerEntryView>(*_playersContainer));
    _playerViews.back()->node().SetName("row_" + std::to_string(_playerViews.size()));
  };
  if (_playerViews.empty()) add();
  const float rowHeight = _playerViews.front()->node().Get<engine::LayoutElement>()->Minimum().y;
  const auto fitting = static_cast<std::size_t>(std::max(_playersContainer->Size().y, 0.f) / rowHeight);
  const std::size_t count = std::min(fitting, atMost);
  while (_playerViews.size() < count) add();
  return count;
}

}  // namespace puzzle_of_the_day
