/*
 * Checks which levels count towards the score and how many lives a player gets, with and without a
 * configuration. ProjectWithConfig binds a parsed Config as a service of a test project, and the
 * static rule functions are then called without arguments that mention it. A plain TestProject
 * stands for a game that has no configuration at all. The last test hands a Config to ConfigHelper
 * itself and inspects the events that the project has recorded.
 */
#include "core/settings/remote_rules.h"

#include <gtest/gtest.h>

#include "core/settings/config_controller.h"
#include "tests/core/events.h"

namespace core {
namespace {

struct Config final : IConfigController {
  // The text must be valid JSON, because the parsed result is dereferenced without a check.
  explicit Config(std::string_view text) : json(*Json::Parse(text)) {}
  bool IsConfigLoaded() const override { return true; }
  std::string GetParamDictionaryJson() const override { return json.ToText(); }
  const Json* FindValue(std::string_view key) const override { return json.Find(key); }
  void ReportUnreadable(std::string_view key) const override { unreadable += key; }
  Json json;
  // Mutable because ReportUnreadable is const in the interface but has to record the key.
  mutable std::string unreadable;
};

struct ProjectWithConfig : TestProject {
  // The base class is constructed before this body runs, so the service container already exists
  // when the configuration is bound.
  explicit ProjectWithConfig(std::string_view config) {
    context.Services().Bind<IConfigController>(std::make_unique<Config>(config));
  }
};

TEST(RemoteRules, TheNumberOfLivesIsConfigurableButAtLeastOne) {
  // The first pair names the type of the elements, which lets the others be written as plain
  // braces. The values cover a number in quotes (5), unusable values (the default, 3) and numbers
  // that are too small (raised to 1).
  for (const auto& [config, lives] : {std::pair{R"({"lives":"5"})", 5},
                                      {R"({"lives":"x"})", 3},
                                      {R"({"lives":null})", 3},
                                      {R"({"lives":0})", 1},
                                      {R"({"lives":-5})", 1}}) {
    // A new project for each text keeps one configuration from affecting the next check.
    const ProjectWithConfig project(config);
    EXPECT_EQ(MechanicsHelper::GetMaxMistakesCount(), lives) << config;
  }
  // The projects of the loop are already destroyed here, so none of their configurations is still
  // bound.
  const TestProject projectWithoutConfig;
  EXPECT_EQ(MechanicsHelper::GetMaxMistakesCount(), 3);
}

TEST(RemoteRules, DailyChallengesScoreButFastLevelsDoNot) {
  const char* emptyConfig = "{}";
  const char* configWithUnknownValue = R"({"score_only_standard":2})";
  // An unknown value such as 2 must have the same effect as a missing one. Only 1 changes the
  // rules.
  for (const char* config : {emptyConfig, configWithUnknownValue}) {
    // Adds the configuration to the message of a failed check, since the checks are the same for
    // both texts.
    SCOPED_TRACE(config);
    const ProjectWithConfig project(config);
    EXPECT_TRUE(GameplayDataUtils::IsGameTypeScoreIncluded(base::GameType::Default));
    EXPECT_TRUE(GameplayDataUtils::IsGameTypeScoreIncluded(base::GameType::DailyChallenge));
    EXPECT_TRUE(GameplayDataUtils::IsDifficultyScoreIncludedIn(base::LevelDifficulty::Easy));
    EXPECT_FALSE(GameplayDataUtils::IsDifficultyScoreIncludedIn(base::LevelDifficulty::Fast));
  }
}

TEST(RemoteRules, TheConfigurationCanLimitTheScoreToOrdinaryLevelsOfAllDifficulties) {
  // The value 1 reverses both special cases: fast levels now count, and daily challenges no longer
  // do.
  const ProjectWithConfig project(R"({"score_only_standard":1})");
  EXPECT_TRUE(GameplayDataUtils::IsGameTypeScoreIncluded(base::GameType::Default));
  EXPECT_FALSE(GameplayDataUtils::IsGameTypeScoreIncluded(base::GameType::DailyChallenge));
  EXPECT_TRUE(GameplayDataUtils::IsDifficultyScoreIncludedIn(base::LevelDifficulty::Easy));
  EXPECT_TRUE(GameplayDataUtils::IsDifficultyScoreIncludedIn(base::LevelDifficulty::Fast));
}

TEST(RemoteRules, OrdinaryLevelsAndDailyChallengesScoreWithoutAConfiguration) {
  const TestProject projectWithoutConfig;
  // These are the same four results as for an empty configuration.
  EXPECT_FALSE(GameplayDataUtils::IsDifficultyScoreIncludedIn(base::LevelDifficulty::Fast));
  EXPECT_TRUE(GameplayDataUtils::IsDifficultyScoreIncludedIn(base::LevelDifficulty::Easy));
  EXPECT_TRUE(GameplayDataUtils::IsGameTypeScoreIncluded(base::GameType::DailyChallenge));
  EXPECT_TRUE(GameplayDataUtils::IsGameTypeScoreIncluded(base::GameType::Default));
}

TEST(ConfigHelper, ReportsASwitchThatIsNeitherZeroNorOne) {
  TestProject project;
  // This configuration isn't bound to the project, as ConfigHelper receives it directly.
  const Config config(R"({"valid":1,"invalid":2})");
  const auto readSwitch = [&config](std::string_view key) {
    const int offByDefault = 0;
    return ConfigHelper(config).GetIntLikeBool(key, offByDefault);
  };
  EXPECT_EQ(readSwitch("valid"), 1);
  EXPECT_EQ(readSwitch("missing"), 0);
  // Checked before the invalid switch is read, to prove that neither a valid nor a missing switch
  // sends a report.
  EXPECT_TRUE(project.events.sent.empty());
  // The report doesn't alter the result: the caller gets 2, not the default.
  EXPECT_EQ(readSwitch("invalid"), 2);
  ASSERT_EQ(project.events.sent.size(), 1u);
  const std::string expectedReport = R"("reason":"invalid_value","object":"invalid")";
  EXPECT_NE(project.events.sent[0].find(expectedReport), std::string::npos);
}

}  // namespace
}  // namespace core
