/*
 * Implements the small parts from which the race's screens are built: the rocket with its endless
 * idle animation, the medal, the countdown, and a helper that animates the right edge of a node.
 * The rocket and the medal take their pictures from the looks passed to Show, so the same
 * component can be used with the looks of different screens. The timer configures its countdown
 * again whenever the event's state or the server time changes, until StopTimer is called.
 */
#include "features/team_race/screens/race_pieces.h"

#include "engine/draw/image.h"
#include "engine/motion/animate.h"
#include "engine/text/text.h"
#include "features/team_race/race_event.h"
#include "ui/texts/countdown_text.h"
#include "ui/texts/plain_text.h"
#include "ui/transitions/window_transitions.h"

namespace team_race {

namespace {
constexpr float RocketAnimDuration = 2;
// The fire grows and shrinks once during each pass of the rocket's animation: two loops of 1
// second fill its 2 seconds. If only one of the two durations is changed, the parts no longer end
// together.
constexpr float FireAnimDuration = 1;
constexpr base::Vec2 WingMinSize{9, 26}, WingMaxSize{12, 29};
constexpr base::Vec2 WindowSizeMin{14.5f, 17}, WindowSizeDefault{17, 17};
constexpr float WingOffset = 1, WindowOffset = 2.5f;
constexpr float FireMinScale = 0.8f, FireMaxScale = 1.15f;

// The entries are in the order of the places, starting with first place. ShowPlace reads them
// without a range check.
constexpr std::array PlaceColourNames{"First", "Second", "Third", "Default", "Default"};

// Moves the node from one side of its rest position to the other, for example from x + 2.5 to x -
// 2.5 for the window. The rest position is read when the tween is created, so the node must not be
// displaced at that moment.
engine::Tween SwayHorizontally(engine::Node& node, float offset) {
  const base::Vec2 restPosition = node.Position();
  return engine::MoveTo(node, restPosition - base::Vec2{offset, 0}, RocketAnimDuration)
      .From(restPosition + base::Vec2{offset, 0})
      .SetEase(engine::Ease::InOutCubic);
}

engine::Tween ResizeWing(engine::Node& wing, base::Vec2 from, base::Vec2 to) {
  return engine::SizeTo(wing, to, RocketAnimDuration).From(from).SetEase(engine::Ease::InOutCubic);
}
}  // namespace

// With five pictures, index 4 shows the last one, while 5 and -2 show the first. The index -2
// occurs for a missing team, whose TeamId is -1. If there are no pictures, the image keeps the one
// it has.
void ShowPictureAt(engine::Image& image, const std::vector<std::string>& pictures, int index) {
  if (pictures.empty()) return;
  const bool isIndexValid = index >= 0 && index < std::ssize(pictures);
  image.SetPicture(isIndexValid ? pictures[static_cast<std::size_t>(index)] : pictures.front());
}

// Only the x part of the upper right offset is animated. The y part is read again at each step, so
// changes made to it in the meantime are kept. With `snapsToUnits`, an offset of 10.4 is set as
// 10. The functions refer to the owner's node, which therefore has to exist as long as the tween
// runs.
engine::Tween MoveRightEdgeTo(engine::Component& owner, float offset, float seconds, bool snapsToUnits) {
  engine::Node& node = owner.node();
  const auto getRightOffset = [&node] { return node.UpperRightOffset().x; };
  const auto setRightOffset = [&node, snapsToUnits](float rightOffset) {
    const float snappedOffset =
        snapsToUnits ? static_cast<float>(base::RoundToInt(rightOffset)) : rightOffset;
    node.SetUpperRightOffset({snappedOffset, node.UpperRightOffset().y});
  };
  return engine::Animate(owner, getRightOffset, offset, seconds, setRightOffset).SetTarget(node);
}

// --- TeamRaceRocket

void TeamRaceRocket::Describe(engine::Fields& fields) {
  fields("hull", _hull);
  fields("window", _window);
  fields("leftWing", _leftWing);
  fields("rightWing", _rightWing);
  fields("fire", _fire);
  fields("idles", _isAnimated);
}

// Makes the rocket look as if it were rolling around its axis: one wing grows while the other one shrinks,
// and the rocket's window moves sideways.
void TeamRaceRocket::OnCreate() {
  if (!_isAnimated) return;
  using engine::LoopKind;
  constexpr int forever = -1;
  // The joined tweens run together with the first one, and the whole sequence then plays
  // backwards, so it repeats without a jump. The left wing shrinks from 12 x 29 to 9 x 26 in 2
  // seconds and grows back in the next 2, while the right wing does the opposite. The window
  // reaches its full width halfway through each pass.
  engine::MakeSequence(*this)
      .Append(ResizeWing(*_leftWing, WingMaxSize, WingMinSize))
      .Join(ResizeWing(*_rightWing, WingMinSize, WingMaxSize))
      .Join(SwayHorizontally(*_leftWing, WingOffset))
      .Join(SwayHorizontally(*_rightWing, WingOffset))
      .Join(SwayHorizontally(_window->node(), WindowOffset))
      .Join(engine::SizeTo(_window->node(), WindowSizeDefault, RocketAnimDuration / 2)
                .From(WindowSizeMin)
                .SetEase(engine::Ease::InCubic)
                .SetLoops(2, LoopKind::BackAndForth))
      .Join(engine::ScaleTo(*_fire, base::Vec2{FireMaxScale, FireMaxScale}, FireAnimDuration)
                .From(base::Vec2{FireMinScale, FireMinScale})
                .SetEase(ui::AnimationCurves::DefaultCurve)
                .SetLoops(2, LoopKind::BackAndForth))
      .SetLoops(forever, LoopKind::BackAndForth);
}

// `colour` is the 0-based index from RankedTeam::Color. The hull and the window use the same
// index, so both lists must have the teams in the same order.
void TeamRaceRocket::Show(const TeamRaceLooks& looks, int colour) {
  ShowPictureAt(*_hull, looks.Rockets, colour);
  ShowPictureAt(*_window, looks.RocketsWindow, colour);
}

// --- TeamRaceMedal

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
  const bool isPlaceRewarded = place >= 1 && place <= lastPlaceWithMedal;
  // A team in second place with a score of 0 still gets its medal, unless _hideMedalsForEmptyScore
  // is set.
  const bool hasMedal = isPlaceRewarded && (score > 0 || !_hideMedalsForEmptyScore);
  node().SetActive(hasMedal);
  if (hasMedal) ShowPlace(event, looks, place);
}

void TeamRaceMedal::ShowPlace(const TeamRaceEvent& event, const TeamRaceLooks& looks, int place) {
  const auto index = static_cast<std::size_t>(place - 1);
  // For second place, this leads to keys such as "Place.Second.ColorText".
  const std::string colourPrefix = std::string("Place.") + PlaceColourNames[index] + ".";
  const auto getColour = [&](const char* part) { return event.Assets().Colour(colourPrefix + part); };
  const std::vector<std::string>& medalPictures = looks.PlacementTeamLeaderboard;
  // MedalNames has names only for gold, silver and bronze, so the places after them use the plain
  // colours even if there are pictures.
  const bool hasOwnPicture = place <= MedalsCount && !medalPictures.empty();
  ShowPictureAt(*_foreground, medalPictures, place - 1);
  _background->node().SetActive(!hasOwnPicture);
  _background->SetColour(getColour("ColorInnerBase"));
  // The shade is optional in the layout, so the reference may be empty.
  if (_foregroundShadow) _foregroundShadow->SetColour(getColour("ColorInnerShadow"));
  _text->SetText(ui::ToDisplayText(place));
  if (hasOwnPicture) {
    _foreground->SetColour(base::Colour::White());
    _text->SetColour(event.Assets().Colour(std::string("FieldMedal") + MedalNames[index]));
  } else {
    _foreground->SetColour(getColour("ColorInnerGradient"));
    _text->SetColour(getColour("ColorText"));
  }
}

// --- TeamRaceUiTimer

void TeamRaceUiTimer::StartTimer(TeamRaceEvent& event) {
  // Removes the subscriptions of an earlier start, so that the timer follows only one event and
  // handles each signal once.
  _subscriptions.Clear();
  _subscriptions.Listen(event.EventStateChanged, [this, &event] { Configure(event); });
  // The remaining time depends on the server's clock, so the countdown has to be configured again
  // when that clock is updated. The functions keep a reference to `event`, which must exist until
  // the subscriptions are cleared.
  _subscriptions.Listen(event.Backend().ServerTimeUpdated, [this, &event] { Configure(event); });
  Configure(event);
}

// The subscriptions have to be removed as well, because the next signal would otherwise start the
// countdown again through Configure.
void TeamRaceUiTimer::StopTimer() {
  _subscriptions.Clear();
  node().Get<ui::Countdown>()->Stop();
}

void TeamRaceUiTimer::Configure(TeamRaceEvent& event) {
  auto& countdown = *node().Get<ui::Countdown>();
  constexpr bool alsoHide = true;
  // The date is checked in addition to the state, so the countdown also stops if the time has run
  // out but the event isn't marked as finished yet.
  if (event.IsFinished() || event.ServerDate() > event.FinishDate()) return countdown.Stop(alsoHide);
  countdown.SetUnits("um_tr_timer_", event.Assets().TextKeySuffix());
  // The remaining time is supplied by a function instead of a fixed value, so it comes from the
  // event itself.
  countdown.Start([&event] { return event.UiTimeSpan(); }, [this] { node().SetActive(false); });
}

}  // namespace team_race
