#include "tests/support/plain_game.h"

#include "app/start_game.h"
#include "base/text.h"
#include "core/services/project_context.h"
#include "engine/content/assets.h"
#include "game/flow/kinds/base_game_strategy.h"
#include "game/flow/kinds/game_type_controller.h"
#include "tests/support/script.h"

namespace test {

namespace {
constexpr std::string_view CoreGameConfig = R"({
  "values": {"lives": 3, "autocomplete_enabled": 1, "start_message": 0},
  "groups": {"ab_diffprogress_new": "ab_diffprogress_new_stars1"}})";

constexpr std::array DisabledFeatures{"Avatars",    "BestScores",     "BookStory", "CrocoQuest", "CrossPromo",
                                      "EventsCore", "SudokuOfTheDay", "TeamRace",  "Tournaments"};

void ReplaceShippedRemoteValues(engine::Assets& assets) {
  core::Json::Object config = ParseConfig(assets.ReadText("config/native").value()).Members();
  std::erase_if(config, [](const auto& member) {
    const std::string& name = member.first;
    return name == "values" || name == "groups" || name == "features";
  });
  assets.AddText("config/native", MergeConfig(config, ParseConfig(CoreGameConfig)).ToText());
}

void DisableFeatureSwitches(engine::Assets& assets) {
  std::string switches = assets.ReadText("config/features").value();
  for (const std::string name : DisabledFeatures)
    for (const char* state : {"AlwaysEnabled", "Configurable"})
      switches = base::Replace(switches, name + "\" state=\"" + state, name + "\" state=\"AlwaysDisabled");
  assets.AddText("config/features", std::move(switches));
}

// Registers ordinary rules for the levels of features, such as daily challenges. Normally, each feature
// registers the rules for its own levels.
class OrdinaryRulesForFeatureLevels {
 public:
  explicit OrdinaryRulesForFeatureLevels(game::GameTypeController& gameTypes) {
    using enum base::GameType;
    for (const auto type : {LiveOps, DailyChallenge, EventsLimited, SudokuOfTheDay})
      _registrations.Own(
          gameTypes.AddGameType(type, [] { return std::make_unique<game::BaseGameStrategy>(); }));
  }

 private:
  base::Scope _registrations;
};

// Call this after `StartGame`, which creates the services.
void UseOrdinaryRulesForFeatureLevels() {
  core::ProjectContext::Current()->Services().BindConstructed([](game::GameTypeController& gameTypes) {
    return std::make_unique<OrdinaryRulesForFeatureLevels>(gameTypes);
  });
}
}  // namespace

bool StartCoreGame(engine::Engine& engine, app::StartOptions options) {
  ReplaceShippedRemoteValues(engine.GetAssets());
  DisableFeatureSwitches(engine.GetAssets());
  const std::vector<std::string> noFeatures;
  if (!options.features) options.features = noFeatures;
  if (!app::StartGame(engine, options)) return false;
  UseOrdinaryRulesForFeatureLevels();
  return true;
}

}  // namespace test
