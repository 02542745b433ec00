#include "base/time_utils.h"
#include "core/settings/profiles.h"
#include "game/levels/difficulty/event_segments.h"
#include "game/levels/difficulty/event_user_level.h"
#include "tests/game/levels/levels_fixture.h"

namespace game::tests {
namespace {

using enum LevelDifficulty;
using testing::HasSubstr;

class UserLevelTest : public LevelsTest {
 protected:
  UserLevelTest() {
    _difficulties.SupportedDifficulties = {Easy, Medium, Hard, Expert, Evil, Extreme, Legend};
  }
  void WinLevels(const CompletedGames& games) {
    for (const auto& [difficulty, count] : games) {
      LevelConfig level = CreateSampleLevel(GameMode::Classic);
      level.Difficulty = difficulty;
      Board board(std::move(level));
      for (int i = 0; i < count; ++i) _games.AddCompletedLevel(*board);
    }
  }
  void PassDays(double days) { AdvanceClock(days * 24 * 3600); }
  // After this call, earlier classic wins count as one difficulty higher, for example for daily challenges.
  void IntroduceExtremeDifficulty() {
    const std::int64_t now = base::ToUnixTimestamp(_runtime.clock->UtcNow());
    _difficulties = LevelDataUtils(_difficulties, LevelsPack::DefaultExtreme, now);
  }
  void SetCommonSkill(int value) { _config.SetOnlyValue("new_common_user_skill", value); }

  static constexpr int DaysPerWeek = 7;
  CommonSaveManager _games{_database};
  DifficultyResolverHelper _difficultyResolvers{_games, _difficulties};
  ProbabilityAlgorithmData _weights;
  UserSkillDataSerializationController _skills{_folder.path / "user_skill.dat", _store};
  core::GameProfileManager _profile{_folder.path / "game_profile.dat", _store};
  test::TestConfig _config;
  UserLevelServices _services{_difficultyResolvers, _difficulties, _weights, _skills, _profile, _config};
};

TEST_F(UserLevelTest, IsTheMostWonDifficultyUnlessTheHardestWonOneHasNearlyAsManyWins) {
  struct Case {
    CompletedGames wins;
    LevelDifficulty suitableDifficulty;
    const char* reason;
  };
  const Case cases[] = {
      {{{Easy, 5}, {Medium, 5}, {Hard, 4}}, Hard, "80 % as many wins"},
      {{{Easy, 5}, {Medium, 5}, {Hard, 3}}, Easy, "the hardest difficulty has only 60 % as many wins"},
      {{{Medium, 10}, {Expert, 7}}, Medium, "the hardest difficulty has only 70 % as many wins"},
      {{{Medium, 10}, {Hard, 9}, {Legend, 1}}, Medium, "Hard isn't the hardest difficulty"},
      {{{Easy, 3}}, Easy, "the only difficulty"},
      {{{Legend, 2}}, Medium, "the default difficulty, because fewer than three levels were won"},
      {{{Legend, 2}, {Giant, 9}}, Medium, "the default difficulty, because Giant isn't supported"}};
  for (const auto& [wins, suitableDifficulty, reason] : cases) {
    WinLevels(wins);
    EXPECT_EQ(StandardLevelDifficultyResolver(_services).UserLevel(), suitableDifficulty)
        << testing::PrintToString(wins) << ": " << reason;
    PassDays(DaysPerWeek + 1);  // so that these wins no longer matter
  }
}

TEST_F(UserLevelTest, DependsOnlyOnTheWinsOfTheLastWeek) {
  StandardLevelDifficultyResolver resolver(_services);
  WinLevels({{Evil, 3}});
  PassDays(7);
  EXPECT_EQ(resolver.UserLevel(), Evil);
  PassDays(0.001);
  EXPECT_EQ(resolver.UserLevel(), Medium);
}

class CommonSkillTest : public UserLevelTest {
 protected:
  CommonSkillTest() {
    SetCommonSkill(1);
    _profile.SetTotalFinishedMainLevels(3);
  }
  SudokuDcLevelDifficultyResolver _daily{_services};
  StandardLevelDifficultyResolver _standard{_services};
};

TEST_F(CommonSkillTest, OneWinIsEnoughAfterThreeLevels) {
  WinLevels({{Expert, 1}});
  _profile.SetTotalFinishedMainLevels(2);
  EXPECT_EQ(_daily.UserLevel(), Medium);
  _profile.SetTotalFinishedMainLevels(3);
  EXPECT_EQ(_daily.UserLevel(), Expert);
}

TEST_F(CommonSkillTest, LastResultIsKeptWhenThereAreNoRecentWins) {
  WinLevels({{Expert, 1}});
  ASSERT_EQ(_daily.UserLevel(), Expert);
  PassDays(DaysPerWeek + 1);
  EXPECT_EQ(_daily.UserLevel(), Expert);
  EXPECT_EQ(_standard.UserLevel(), Medium)
      << "the default difficulty, because this resolver wasn't asked while the win was recent";

  WinLevels({{Hard, 1}});
  TournamentsLevelDifficultyResolver tournaments(_services, _difficultyResolvers.GetResolver());
  EXPECT_EQ(tournaments.UserLevel(), Hard);
  PassDays(DaysPerWeek + 1);
  EXPECT_EQ(_standard.UserLevel(), Hard) << "standard levels and tournaments share their last result";
}

TEST_F(CommonSkillTest, InvalidConfigurationIsReportedAndIgnored) {
  WinLevels({{Expert, 1}});
  ASSERT_EQ(_daily.UserLevel(), Expert);
  SetCommonSkill(2);
  EXPECT_EQ(_daily.UserLevel(), Medium);
  EXPECT_THAT(_project.events.sent.back(), HasSubstr("new_common_user_skill"));
}

TEST_F(UserLevelTest, ClassicWinsBeforeTheExtremeLevelsCountAsOneDifficultyHigher) {
  WinLevels({{Easy, 1}, {Expert, 3}});
  PassDays(1);
  IntroduceExtremeDifficulty();
  WinLevels({{Evil, 1}});
  const CompletedGames adjustedWins{{Medium, 1}, {Evil, 3 + 1}};
  EXPECT_EQ(_difficultyResolvers.GetResolver()->GetCompletedGames(DaysPerWeek, {}), adjustedWins);
  EXPECT_EQ(SudokuDcLevelDifficultyResolver(_services).UserLevel(), Evil);
  EXPECT_EQ(StandardLevelDifficultyResolver(_services).UserLevel(), Expert) << "counts the original wins";
}

TEST_F(UserLevelTest, WinsBeforeTheExtremeLevelsAreNotCountedIfTheyAreOldOrTheirDifficultyWasRemoved) {
  WinLevels({{Hard, 9}});
  PassDays(DaysPerWeek);
  const LevelDifficulty removedDifficulty = Fast;
  WinLevels({{removedDifficulty, 2}});
  PassDays(1);
  IntroduceExtremeDifficulty();
  EXPECT_EQ(_difficultyResolvers.GetResolver()->GetCompletedGames(DaysPerWeek, {}), CompletedGames());
}

TEST_F(UserLevelTest, WinsBeforeTheExtremeLevelsKeepTheirDifficultyInKillerMode) {
  WinLevels({{Hard, 9}, {Expert, 3}});
  PassDays(1);
  IntroduceExtremeDifficulty();
  const auto resolver = _difficultyResolvers.GetResolver();
  resolver->SetGameMode(GameMode::Killer);
  constexpr int AllDays = -1;
  EXPECT_EQ(resolver->GetCompletedGames(AllDays, {Hard, Expert}), (CompletedGames{{Hard, 9}, {Expert, 3}}))
      << "in classic mode, they would count as one difficulty higher";
}

TEST_F(UserLevelTest, KillerModeHasItsOwnDefaultDifficulty) {
  _difficulties.KillerDefaultDifficulty = Easy;
  const auto resolver = _difficultyResolvers.GetResolver();
  resolver->SetGameMode(GameMode::Killer);
  EXPECT_EQ(resolver->GetDefaultDifficulty(), Easy);
}

TEST_F(UserLevelTest, WinsOfZeroDaysCannotBeRequested) {
  EXPECT_THROW(_difficultyResolvers.GetResolver()->GetCompletedGames(0, {}), std::out_of_range);
}

TEST_F(UserLevelTest, NextDifficultyIsRandomAndFollowsTheWeightsForTheUserLevel) {
  _weights.Rows = {{Medium, {{Legend, 100}}}, {Hard, {{Medium, 25}, {Hard, 75}, {Giant, 50}}}};
  WinLevels({{Hard, 3}});
  StandardLevelDifficultyResolver resolver(_services);
  constexpr int Levels = 400;
  std::map<LevelDifficulty, int> selected;
  for (int i = 0; i < Levels; ++i) ++selected[resolver.GetNextDifficulty()];
  EXPECT_NEAR(selected[Medium], Levels * 25 / (25 + 75), 30);
  EXPECT_EQ(selected[Medium] + selected[Hard], Levels) << "giant levels aren't supported";
}

TEST_F(UserLevelTest, NextDifficultyIsEasyWithoutWeights) {
  _weights.Rows = {{Hard, {{Medium, 25}, {Hard, 75}}}};
  EXPECT_EQ(DifficultyProbabilityAlgorithm::Get(Evil, _weights, _difficulties.SupportedDifficulties), Easy);
  EXPECT_THROW(DifficultyProbabilityAlgorithm::Get(Hard, _weights, {}), std::logic_error);
}

TEST_F(UserLevelTest, IsImportedFromThePreferencesOnlyOnce) {
  constexpr auto SingleLevel = UserSkillType::Standard, DailyChallenge = UserSkillType::Dc,
                 Event = UserSkillType::Lo;
  const auto startGame = [this] {
    return UserSkillDataSerializationController(_folder.path / "new.dat", _store);
  };
  _store.SetValue("dc_previous_user_skill", static_cast<int>(Evil));
  _store.SetValue("user_level_this_event", R"({"EventId":12,"UserLevel":3})");
  startGame().SetPrevSkillByType(Event, Easy);
  _store.SetValue("dc_previous_user_skill", static_cast<int>(Medium));

  const auto skills = startGame();
  EXPECT_EQ(skills.GetPrevSkillByType(SingleLevel), Undefined);
  EXPECT_EQ(skills.GetPrevSkillByType(DailyChallenge), Evil);
  EXPECT_EQ(skills.GetPrevSkillByType(Event), Easy);
  EXPECT_EQ(skills.UserSkillThisEvent(), (EventUserSkill{.EventId = 12, .UserLevel = Expert}));
}

TEST_F(UserLevelTest, IsUnknownWithoutPreferences) {
  EXPECT_EQ(_skills.UserSkillThisEvent(), EventUserSkill());
}

TEST_F(UserLevelTest, StaysTheSameDuringASeasonalEvent) {
  constexpr int NoEvent = -1, FirstEvent = 7, NextEvent = 8;
  LiveOpsUserLevelResolver seasonalEvents(_services);
  EXPECT_EQ(seasonalEvents.GetUserLevel(NoEvent), Undefined);
  WinLevels({{Hard, 3}});
  EXPECT_EQ(seasonalEvents.GetUserLevel(FirstEvent), Hard);
  WinLevels({{Expert, 9}});
  EXPECT_EQ(seasonalEvents.GetUserLevel(FirstEvent), Hard);
  EXPECT_EQ(seasonalEvents.GetUserLevel(NextEvent), Expert);
  EXPECT_EQ(EventUserLevelResolverBase(_services).GetUserLevel(FirstEvent), Expert) << "not a seasonal event";
}

TEST_F(UserLevelTest, DeterminesTheSegmentTogetherWithTheStartEvent) {
  struct FakeStartEvent final : ILiveOpsStartEvent {
    LiveOpsEventState StartEventState() const override { return state; }
    LiveOpsEventState state{};
  } startEvent;
  struct Case {
    LiveOpsEventState startEventState;
    LevelDifficulty suitableDifficulty;
    int startEventDigit, difficultyDigit;
  };
  using enum LiveOpsEventState;
  const Case cases[] = {{Won, Expert, 2, 4},
                        {Idle, Legend, 0, 7},
                        {Started, Undefined, 0, 1},
                        {Lost, Evil, 1, 5},
                        {Missed, Giant, 1, 1}};
  for (const auto& [startEventState, suitableDifficulty, startEventDigit, difficultyDigit] : cases) {
    startEvent.state = startEventState;
    const auto getSuitableDifficulty = [difficulty = suitableDifficulty] { return difficulty; };
    EXPECT_EQ(EventSegmentResolverBase(&startEvent, getSuitableDifficulty).GetSegment(),
              10 * startEventDigit + difficultyDigit);
  }
  EXPECT_EQ(EventSegmentResolverBase(nullptr, _difficulties).GetSegment(), 2)
      << "there is no start event, and Medium is the default difficulty";
}

TEST_F(UserLevelTest, ConversionToAnEventDifficultyCanBeReversed) {
  for (const LevelDifficulty difficulty : _difficulties.SupportedDifficulties) {
    const int eventDifficulty = LiveOpsDifficultyConverter::ToLiveOps(difficulty);
    EXPECT_EQ(LiveOpsDifficultyConverter::FromLiveOps(eventDifficulty), difficulty);
  }
}

}  // namespace
}  // namespace game::tests
