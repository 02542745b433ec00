/*
 * Lists the parts of the game that can be visited, and moves through them with taps. GoTo follows
 * a place's way from the menu, and LookAround then explores whatever screen is open, winning
 * levels and otherwise tapping a random control. The taps depend on the random generator and on
 * what is visible at that moment.
 */
#include "fuzz/game/places.h"

#include "base/terms/window_ids.h"
#include "engine/controls/control.h"
#include "engine/scene/node.h"
#include "fuzz/frame/damage.h"
#include "tools/drive/hand.h"
#include "tools/drive/screen.h"

namespace fuzz {

namespace {
constexpr std::string_view InvitingButtons[]{"skip", "page_next", "ok", "play", "play_today", "level_1"};

// EventOffer("race") returns {"events": {"race": {"wins": 0}}}.
std::string EventOffer(const std::string& kind) {
  return R"({"events": {")" + kind + R"(": {"wins": 0}}})";
}

void TapSomething(engine::Engine& engine, base::Random& random) {
  const drive::Screen screen(engine);
  std::vector<base::Vec2> buttons, inviting;
  for (const engine::Node* node : screen.VisibleNodes()) {
    const auto* control = node->Get<engine::Control>();
    if (!control || !control->IsInteractable()) continue;
    const drive::TapPosition aim = screen.FindTapPosition(*node);
    // Controls without a position to tap are left out.
    if (!aim.error.empty()) continue;
    buttons.push_back(aim.pixels);
    if (std::ranges::count(InvitingButtons, node->Name()) > 0) inviting.push_back(aim.pixels);
  }
  if (buttons.empty()) return;
  // The list of all buttons includes the inviting ones. If "ok" is the only inviting button, it is
  // tapped in three of four cases, and otherwise the choice is among all buttons.
  drive::Play(engine, {AnyOf(inviting.empty() || OneIn(4, random) ? buttons : inviting, random)});
}
}  // namespace

std::span<const Place> Places() {
  // The array is static because the returned span only refers to it.
  static const Place places[]{
      {"seasonal map", {"banner_season"}, {"seasons"}, "seasons/map", R"({"seasons": {"order": ["map"]}})"},
      {"postcards",
       {"banner_season"},
       {"seasons"},
       "seasons/postcards",
       R"({"seasons": {"order": ["postcard"]}})"},
      {"tournament", {"banner_tournament"}, {"tournaments", "content"}, "tournaments"},
      {"team race", {"banner_team_race"}, {"events", "race"}, "events/race", EventOffer("race")},
      {"croco quest", {"banner_croco"}, {"events"}, "events/croco", EventOffer("croco")},
      {"story book", {"banner_book"}, {"events"}, "events/book", EventOffer("book")},
      {"holiday", {"banner_holiday"}, {"events"}, "events/holiday", EventOffer("holiday")},
      {"daily challenge", {"tab_daily"}, {"daily"}, "daily"},
      {"puzzle of the day", {"puzzle_of_the_day"}, {"tournaments", "content", "support", "cdn"}, "rating"},
      {"awards", {"tab_me", "me_awards"}, {"awards", "profile"}, "awards"},
      {"avatars", {"tab_me", "me_avatars"}, {"avatars", "profile"}, "avatars"},
  };
  return places;
}

void GoTo(const Place& place, test::Scenario& game) {
  // Starting from the menu makes the way valid whatever screen was open before.
  game.ToMenu();
  for (const std::string& name : place.way) game.Tap(name, 1);
}

void LookAround(test::Scenario& game, base::Random& random) {
  constexpr int Taps = 7;
  for (int tap = 0; tap < Taps; ++tap) {
    // Checked before each step, because the previous tap may have opened or closed a level.
    if (game.Screen() == base::WindowsId::GameWindow)
      game.Win();
    else
      TapSomething(game.Engine(), random);
    game.Wait(1);
  }
}

}  // namespace fuzz
