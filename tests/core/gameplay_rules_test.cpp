/*
 * Runs a table of configuration texts through the score and lives rules, then tests the reading of
 * a switch on its own. For each row a new TestProject is created and a Config parsed from the text
 * is bound as its IConfigController. The rule functions are static and receive no configuration,
 * so the bound service is the way the text reaches them. The second test passes its Config
 * straight to ConfigHelper and needs the project for the events it collects.
 */
#include "core/settings/gameplay_rules.h"

#include <gtest/gtest.h>

#include "core/settings/config_controller.h"
#include "tests/core/events.h"

namespace core {
namespace {

struct Config final : IConfigController {
  // The result of the parser is dereferenced unchecked, so the text must be valid JSON.
  explicit Config(std::string_view text) : json(*Json::Parse(text)) {}
  bool IsConfigLoaded() const override { return true; }
  std::string GetParamDictionaryJson() const override { return json.ToText(); }
  const Json* FindValue(std::string_view key) const override { return json.Find(key); }
  void ReportUnreadable(std::string_view key) const override { unreadable += key; }
  Json json;
  mutable std::string unreadable;
};

TEST(GameplayRules, FollowTheConfiguration) {
  using enum base::GameType;
  using enum base::LevelDifficulty;
  struct Case {
    const char* config;
    bool fastCounts, dailyCounts, dailyInteractable;
    int lives;
  };
  // A number in quotes still counts ("5" gives 5), unusable values give the default of 3, and
  // numbers below 1 are raised to 1.
  for (const auto& [text, fastCounts, dailyCounts, dailyInteractable, lives] :
       {Case{nullptr, false, true, true, 3}, Case{R"({"lives":"5"})", false, true, true, 5},
        Case{R"({"score_only_standard":1,"lives":"x"})", true, false, false, 3},
        Case{R"({"score_only_standard":2,"lives":null})", false, true, true, 3},
        Case{R"({"lives":0})", false, true, true, 1}, Case{R"({"lives":-5})", false, true, true, 1}}) {
    TestProject project;
    // A null text binds nothing, which tests the defaults without any configuration.
    if (text) project.context.Services().Bind<IConfigController>(std::make_unique<Config>(text));
    EXPECT_EQ(GameplayDataUtils::IsDifficultyScoreIncludedIn(Fast), fastCounts);
    EXPECT_TRUE(GameplayDataUtils::IsDifficultyScoreIncludedIn(Easy));
    EXPECT_EQ(GameplayDataUtils::IsGameTypeScoreIncluded(DailyChallenge), dailyCounts);
    EXPECT_TRUE(GameplayDataUtils::IsGameTypeScoreIncluded(Default));
    EXPECT_EQ(IsScoreSettingInteractable(DailyChallenge, {.disabledInGames = {LiveOps}}), dailyInteractable);
    EXPECT_FALSE(IsScoreSettingInteractable(LiveOps, {.disabledInGames = {LiveOps}}));
    EXPECT_EQ(MechanicsHelper::GetMaxMistakesCount(), lives);
  }
}

TEST(ConfigHelper, ReportsANumberThatIsNoSwitch) {
  TestProject project;
  const Config config(R"({"on":1,"odd":2})");
  const ConfigHelper helper(config);
  EXPECT_EQ(helper.GetIntLikeBool("on", 0), 1);
  EXPECT_EQ(helper.GetIntLikeBool("missing", 0), 0);
  EXPECT_TRUE(project.events.sent.empty());
  // The odd value is reported but still returned unchanged, not replaced by the default of 0.
  EXPECT_EQ(helper.GetIntLikeBool("odd", 0), 2);
  ASSERT_EQ(project.events.sent.size(), 1u);
  EXPECT_NE(project.events.sent[0].find(R"("reason":"invalid_value","object":"odd")"), std::string::npos);
}

}  // namespace
}  // namespace core
