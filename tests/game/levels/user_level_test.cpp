#include "core/settings/profiles.h"
#include "game/levels/event_user_level.h"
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
  void Win(const CompletedGames& games) {
    for (const auto& [difficulty, count] : games) {
      Board board(CreateSampleLevel(GameMode::Classic));
      board->Config().Difficulty = difficulty;
      for (int i = 0; i < count; ++i) _games.AddCompletedLevel(*board);
    }
  }
  void PassDays(double days) {
    static_cast<base::SimulatedClock&>(*_runtime.clock).Advance(days * 24 * 3600);
  }
  void SetCommonSkill(int value) { _config.Tell("new_common_user_skill", value); }

  CommonSaveManager _games{_database};
  DifficultyResolverHelper _sources{_games, _difficulties};
  ProbabilityAlgorithmData _weights;
  UserSkillDataSerializationController _skills{_folder.path / "user_skill.dat", _store};
  core::GameProfileManager _profile{_folder.path / "game_profile.dat", _store};
  test::TestConfig _config;
  UserLevelServices _services{_sources, _difficulties, _weights, _skills, _profile, _config};
};

TEST_F(UserLevelTest, IsWhatWasWonMostOrNearlyAsOftenAndHardest) {
  const std::pair<CompletedGames, LevelDifficulty> cases[] = {
      {{{Easy, 5}, {Medium, 5}, {Hard, 4}}, Hard},
      {{{Easy, 5}, {Medium, 5}, {Hard, 3}}, Easy},
      {{{Medium, 10}, {Expert, 7}}, Medium},
      {{{Medium, 10}, {Hard, 9}, {Legend, 1}}, Medium},  // only the hardest difficulty matters
      {{{Easy, 3}}, Easy},
      {{{Legend, 2}}, Medium},  // too few wins
      {{{Legend, 2}, {Giant, 9}}, Medium}};
  for (const auto& [games, level] : cases) {
    Win(games);
    EXPECT_EQ(StandardLevelDifficultyResolver(_services).UserLevel(), level) << testing::PrintToString(games);
    PassDays(8);
  }
}

TEST_F(UserLevelTest, ForgetsWinsAfterAWeek) {
  StandardLevelDifficultyResolver resolver(_services);
  Win({{Evil, 3}});
  PassDays(7);
  EXPECT_EQ(resolver.UserLevel(), Evil);
  PassDays(0.001);
  EXPECT_EQ(resolver.UserLevel(), Medium);
}

TEST_F(UserLevelTest, IsRememberedForWhoAskedUnderTheCommonSkill) {
  SetCommonSkill(1);
  _difficulties.GetLevelsPack();
  SudokuDcLevelDifficultyResolver daily(_services);
  StandardLevelDifficultyResolver standard(_services);
  Win({{Expert, 1}});
  _profile.SetTotalFinishedMainLevels(2);
  EXPECT_EQ(daily.UserLevel(), Medium) << "still a beginner";
  _profile.SetTotalFinishedMainLevels(3);
  EXPECT_EQ(daily.UserLevel(), Expert);

  PassDays(8);
  EXPECT_EQ(daily.UserLevel(), Expert);
  EXPECT_EQ(standard.UserLevel(), Medium);
  Win({{Hard, 1}});
  EXPECT_EQ(TournamentsLevelDifficultyResolver(_services, _sources.GetResolver()).UserLevel(), Hard);
  PassDays(8);
  EXPECT_EQ(standard.UserLevel(), Hard) << "shared with tournaments";

  SetCommonSkill(2);
  EXPECT_EQ(daily.UserLevel(), Medium);
  EXPECT_THAT(_project.events.sent.back(), HasSubstr("new_common_user_skill"));
}

TEST_F(UserLevelTest, CountsClassicGamesFromBeforeTheExtremeLevelsOneHigher) {
  Win({{Hard, 9}});
  PassDays(7);
  Win({{Easy, 1}, {Expert, 3}, {Fast, 2}});
  PassDays(1);
  // The first call of GetResolver() selects the pack with extreme levels and stores the current time. Wins
  // before that time count as one difficulty higher.
  const auto source = _sources.GetResolver();
  Win({{Evil, 1}});
  EXPECT_EQ(source->GetCompletedGames(7, {}), (CompletedGames{{Medium, 1}, {Evil, 4}}));
  EXPECT_EQ(SudokuDcLevelDifficultyResolver(_services).UserLevel(), Evil);
  EXPECT_EQ(StandardLevelDifficultyResolver(_services).UserLevel(), Expert);

  source->SetGameMode(GameMode::Killer);
  _difficulties.KillerDefaultDifficulty = Easy;
  EXPECT_EQ(source->GetDefaultDifficulty(), Easy);
  EXPECT_EQ(source->GetCompletedGames(-1, {Hard, Expert}), (CompletedGames{{Hard, 9}, {Expert, 3}}));
  EXPECT_THROW(source->GetCompletedGames(0, {}), std::out_of_range);
}

TEST_F(UserLevelTest, IsVariedByTheWeightsOfItsRow) {
  _weights.Rows = {{Medium, {{Legend, 100}}}, {Hard, {{Medium, 25}, {Hard, 75}, {Giant, 50}}}};
  Win({{Hard, 3}});
  StandardLevelDifficultyResolver resolver(_services);
  std::map<LevelDifficulty, int> drawn;
  for (int i = 0; i < 400; ++i) ++drawn[resolver.GetNextDifficulty()];
  EXPECT_NEAR(drawn[Medium], 100, 30);
  EXPECT_EQ(drawn[Medium] + drawn[Hard], 400);

  EXPECT_EQ(DifficultyProbabilityAlgorithm::Get(Evil, _weights, _difficulties.SupportedDifficulties), Easy);
  EXPECT_THROW(DifficultyProbabilityAlgorithm::Get(Hard, _weights, {}), std::logic_error);
}

TEST_F(UserLevelTest, IsTakenOverFromThePreferencesOnce) {
  EXPECT_EQ(_skills.UserSkillThisEvent(), (EventUserSkill{-1, Undefined}));
  const auto start = [this] {
    return UserSkillDataSerializationController(_folder.path / "new.dat", _store);
  };
  _store.SetValue("dc_previous_user_skill", 6);
  _store.SetValue("user_level_this_event", R"({"EventId":12,"UserLevel":3})");
  start().SetPrevSkillByType(UserSkillType::Lo, Easy);
  _store.SetValue("dc_previous_user_skill", 1);

  const auto skills = start();
  EXPECT_EQ(skills.GetPrevSkillByType(UserSkillType::Standard), Undefined);
  EXPECT_EQ(skills.GetPrevSkillByType(UserSkillType::Dc), Evil);
  EXPECT_EQ(skills.GetPrevSkillByType(UserSkillType::Lo), Easy);
  EXPECT_EQ(skills.UserSkillThisEvent(), (EventUserSkill{12, Expert}));
}

TEST_F(UserLevelTest, OfASeasonalEventStaysWhatItWasAtFirst) {
  LiveOpsUserLevelResolver seasonal(_services);
  EXPECT_EQ(seasonal.GetUserLevel(-1), Undefined) << "no event";
  Win({{Hard, 3}});
  EXPECT_EQ(seasonal.GetUserLevel(7), Hard);
  Win({{Expert, 9}});
  EXPECT_EQ(seasonal.GetUserLevel(7), Hard);
  EXPECT_EQ(EventUserLevelResolverBase(_services).GetUserLevel(7), Expert);
  EXPECT_EQ(seasonal.GetUserLevel(8), Expert);
}

TEST_F(UserLevelTest, MakesTheSegmentTogetherWithTheStartEvent) {
  struct StartEvent final : ILiveOpsStartEvent {
    LiveOpsEventState StartEventState() const override { return state; }
    LiveOpsEventState state{};
  } start;
  using enum LiveOpsEventState;
  const std::tuple<LiveOpsEventState, LevelDifficulty, int> cases[] = {
      {Won, Expert, 24}, {Idle, Legend, 7}, {Started, Undefined, 1}, {Lost, Evil, 15}, {Missed, Giant, 11}};
  for (const auto& [state, level, segment] : cases) {
    start.state = state;
    EXPECT_EQ(EventSegmentResolverBase(&start, [level = level] { return level; }).GetSegment(), segment);
  }
  EXPECT_EQ(EventSegmentResolverBase(nullptr, _difficulties).GetSegment(), 2);
  for (const LevelDifficulty each : _difficulties.SupportedDifficulties)
    EXPECT_EQ(LiveOpsDifficultyConverter::FromLiveOps(LiveOpsDifficultyConverter::ToLiveOps(each)), each);
}

}  // namespace
}  // namespace game::tests
