/*
 * Fills the ranking list of the player's team and animates how the player's place has changed
 * since it was last seen. OnInit keeps the ranked players and shows the last seen positions.
 * ShowLogic shows them again, scrolls to the current place and saves it. OnInit has to run first,
 * because it sets the event and the players that the other steps use. The list asks for its rows
 * through a callback, which passes each player to ConfigureEntryView.
 */
#include "features/team_race/screens/race_leaderboard.h"

#include "core/services/project_context.h"
#include "engine/draw/image.h"
#include "features/team_race/race_event.h"
#include "ui/device/device_orientations_manager.h"
#include "ui/texts/localized_text.h"
#include "ui/texts/plain_text.h"

namespace team_race {

void TeamRacePlayerEntryView::Describe(engine::Fields& fields) {
  fields("medal", _medalImage);
  fields("place", _placeText);
  fields("name", _name);
  fields("score", _scoreText);
  fields("separator", _separator);
  fields("highlight", _highlighter);
}

// A negative `medalIndex` means that there is no medal for this place.
void TeamRacePlayerEntryView::ShowPlace(const TeamRaceEvent& event, int place, int medalIndex) {
  const bool hasMedal = medalIndex >= 0;
  _medalImage->node().SetActive(hasMedal);
  if (hasMedal)
    ShowPictureAt(*_medalImage, event.Packs().ScreenLooks.PlacementPersonalLeaderboard, medalIndex);
  _placeText->SetText(ui::ToDisplayText(place));
  // Gives "LeaderboardMedalTextGold" for index 0 and "LeaderboardMedalTextNone" without a medal.
  // The index must be less than the size of MedalNames.
  const std::string medalName = hasMedal ? MedalNames[static_cast<std::size_t>(medalIndex)] : "None";
  _placeText->SetColour(event.Assets().Colour("LeaderboardMedalText" + medalName));
}

void TeamRacePlayerEntryView::ConfigureEntryView(const TeamRaceEvent& event,
                                                 const TeamRaceResponseUserDataModel& user,
                                                 const ui::LeaderboardRow& row) {
  using enum ui::ProjectFontStyle;
  const int medalIndex =
      GetMedalIndexForPersonalLeaderboard(event.Response(), event.Config().Awards, row.Place);
  const bool hasMedal = medalIndex >= 0;
  node().SetName(user.Me ? "race_row_me" : "race_row");
  // The row's place is 0-based, which is also what the medal lookup above expects. Only the
  // displayed number is 1-based, so place 0 is shown as 1.
  ShowPlace(event, row.Place + 1, medalIndex);

  // Among the other players, a medal makes the text bold. The player's own row has the same style
  // with or without a medal.
  const ui::ProjectFontStyle styleOfOthers = hasMedal ? BodyBold : BodyDefault;
  for (const auto& text : {_name, _scoreText}) text->SetFontStyle(user.Me ? BodyBlack : styleOfOthers);
  _name->SetText(user.Me ? event.Assets().OwnText("um_tr_me")
                         : ui::ToDisplayText(user.Name, ui::Digits::Western));
  _scoreText->SetText(event.GetFormattedScore(user.Score));
  _highlighter->SetActive(user.Me);
  // The player's row and the row above it get no separator, so that no line is drawn next to the
  // highlight.
  _separator->SetActive(!row.IsPlayer && !row.IsAbovePlayer && !row.IsLast);
}

void TeamRaceTabLeaderboard::Describe(engine::Fields& fields) {
  fields("ranking", _ranking);
}

void TeamRaceTabLeaderboard::OnCreate() {
  // The orientation is locked while the list is animating. OnDestroy also releases the lock, in
  // case the component is destroyed before the animation ends.
  Listen(_ranking->AnimatingChanged, [this] { SetOrientationLocked(_ranking->IsAnimating()); });
}

void TeamRaceTabLeaderboard::OnInit(TeamRaceEvent& event) {
  _event = &event;
  _players = RankPlayers(event.Response());
  ShowLastSeenPositions();
}

void TeamRaceTabLeaderboard::ShowLastSeenPositions() {
  const auto fillRow = [this](engine::Node& row, const ui::LeaderboardRow& rankedRow) {
    // The entry index selects the player, while the row's place provides the number and the medal.
    // An index outside the list throws an exception here.
    row.Get<TeamRacePlayerEntryView>()->ConfigureEntryView(
        *_event, _players.at(static_cast<std::size_t>(rankedRow.EntryIndex)), rankedRow);
  };
  _ranking->Show(
      {.Count = static_cast<int>(_players.size()), .PlayerPlace = FindPlayerIndex(_players), .Fill = fillRow},
      _event->Progress().SeenPlayerRank);
}

// Saves the player's new position before the animation ends, so that each change is shown only once.
void TeamRaceTabLeaderboard::ShowLogic() {
  TeamRaceEventProgressData& progress = _event->Progress();
  // Both this call and the scrolling need the old place, so SeenPlayerRank may be overwritten only
  // after them. If it was 7 and the player is now at index 4, the list starts at 7, scrolls to 4,
  // and 4 is saved.
  ShowLastSeenPositions();
  _ranking->ScrollToPlayer({.OldPlace = progress.SeenPlayerRank});
  const int currentPlace = FindPlayerIndex(_players);
  const bool isPlayerListed = currentPlace >= 0;
  // If the player isn't in the list, both the rank and the score are saved as -1.
  progress.SeenPlayerRank = currentPlace;
  progress.SeenPlayerScore =
      isPlayerListed ? static_cast<std::int32_t>(_players[static_cast<std::size_t>(currentPlace)].Score) : -1;
  _event->SaveProgress();
}

// The lock is held in the name of this component, so locking and releasing must pass the same
// `this`. Without an orientation manager, nothing happens.
void TeamRaceTabLeaderboard::SetOrientationLocked(bool isLocked) {
  auto* orientations = core::ProjectContext::GetInstance<ui::DeviceOrientationsManager>();
  if (!orientations) return;
  if (isLocked)
    orientations->LockOrientation(this);
  else
    orientations->RemoveLockOrientation(this);
}

}  // namespace team_race
