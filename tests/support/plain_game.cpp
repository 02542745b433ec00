#include "tests/support/plain_game.h"

#include "app/start_game.h"
#include "base/text.h"
#include "engine/content/assets.h"
#include "tests/support/script.h"

namespace test {

namespace {
constexpr std::string_view PlainValues = R"({
  "values": {"lives": 3, "autocomplete_enabled": 1, "start_message": 0},
  "groups": {"ab_diffprogress_new": "ab_diffprogress_new_stars1"}})";

constexpr std::array SwitchedOff{"Avatars",    "BestScores",     "BookStory", "CrocoQuest", "CrossPromo",
                                 "EventsCore", "SudokuOfTheDay", "TeamRace",  "Tournaments"};

void PinValues(engine::Assets& assets) {
  core::Json::Object script = ParseScript(assets.ReadText("config/native").value()).Members();
  std::erase_if(script, [](const auto& entry) {
    return entry.first == "values" || entry.first == "groups" || entry.first == "features";
  });
  assets.AddText("config/native", LayOver(script, ParseScript(PlainValues)).ToText());
}

void PinSwitches(engine::Assets& assets) {
  std::string switches = assets.ReadText("config/features").value();
  for (const std::string name : SwitchedOff)
    for (const char* state : {"AlwaysEnabled", "Configurable"})
      switches = base::Replace(switches, name + "\" state=\"" + state, name + "\" state=\"AlwaysDisabled");
  assets.AddText("config/features", std::move(switches));
}
}  // namespace

bool StartPlainGame(engine::Engine& engine, app::StartOptions options) {
  PinValues(engine.GetAssets());
  PinSwitches(engine.GetAssets());
  if (!options.features) options.features.emplace();
  return app::StartGame(engine, options);
}

}  // namespace test
