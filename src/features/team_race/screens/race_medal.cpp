/*
 * Shows the medal for a team's place, or hides it if the place or the score doesn't earn one. Show
 * makes this decision and calls ShowPlace only for places in range, which ShowPlace needs for its
 * array lookups. ShowPlace draws either a picture from the looks or a tinted face on a plate.
 */
#include "features/team_race/screens/race_medal.h"

#include "engine/draw/image.h"
#include "engine/text/text.h"
#include "features/team_race/race_event.h"
#include "ui/texts/plain_text.h"

namespace team_race {

namespace {
// Indexed by the place minus 1, so fourth and fifth place share "Default". It needs an entry for
// each place up to TeamsCount.
constexpr std::array PlaceColourNames{"First", "Second", "Third", "Default", "Default"};
}

void TeamRaceMedal::Describe(engine::Fields& fields) {
  fields("plate", _background);
  fields("face", _foreground);
  fields.Optional("shade", _foregroundShadow);
  fields("text", _text);
  fields("showLastPlaces", _showLastPlaces);
  fields("hideForEmptyScore", _hideMedalsForEmptyScore);
}

void TeamRaceMedal::Show(const TeamRaceEvent& event, const TeamRaceLooks& looks, int place,
                         std::uint32_t score) {
  const int lastPlaceWithMedal = _showLastPlaces ? TeamsCount : MedalsCount;
  // Place 0 means that there is no place. It is rejected here, so the index in ShowPlace can't be
  // negative.
  const bool isPlaceRewarded = place >= 1 && place <= lastPlaceWithMedal;
  const bool hasMedal = isPlaceRewarded && (score > 0 || !_hideMedalsForEmptyScore);
  node().SetActive(hasMedal);
  if (hasMedal) ShowPlace(event, looks, place);
}

void TeamRaceMedal::ShowPlace(const TeamRaceEvent& event, const TeamRaceLooks& looks, int place) {
  const auto index = static_cast<std::size_t>(place - 1);
  const std::string colourPrefix = std::string("Place.") + PlaceColourNames[index] + ".";
  const auto getColour = [&](const char* part) { return event.Assets().Colour(colourPrefix + part); };
  const std::vector<std::string>& medalPictures = looks.PlacementTeamLeaderboard;
  const bool hasOwnPicture = place <= MedalsCount && !medalPictures.empty();
  ShowPictureAt(*_foreground, medalPictures, place - 1);
  _background->node().SetActive(!hasOwnPicture);
  _background->SetColour(getColour("ColorInnerBase"));
  if (_foregroundShadow) _foregroundShadow->SetColour(getColour("ColorInnerShadow"));
  _text->SetText(ui::ToDisplayText(place));
  if (hasOwnPicture) {
    // Resets the tint that an earlier call may have left on the face.
    _foreground->SetColour(base::Colour::White());
    _text->SetColour(event.Assets().Colour(std::string("FieldMedal") + MedalNames[index]));
  } else {
    _foreground->SetColour(getColour("ColorInnerGradient"));
    _text->SetColour(getColour("ColorText"));
  }
}

}  // namespace team_race
