/*
 * Connects best scores to the rest of the game. RegisterTypes makes the views known to the engine
 * whether or not the feature is on, while Bind decides if the player has best scores and, if so,
 * creates one controller that everything else shares. Level signals feed this controller, and
 * analytics, statistics, the game window, the win screen and the main menu read from it. The
 * callbacks registered here hold a reference to the controller, so it must outlive them.
 */
#include "features/best_scores/feature.h"

#include "features/best_scores/screens/best_scores_game_window_component.h"
#include "features/best_scores/screens/best_scores_main_screen_widget.h"
#include "features/best_scores/screens/best_scores_win_screen.h"
#include "features/best_scores/screens/best_scores_win_widget.h"
#include "features/puzzle_of_the_day/rules/model.h"
#include "game/analytics/feature_analytics.h"
#include "game/window/components/game_window_components.h"
#include "menu/main_menu_slots.h"

namespace best_scores {

namespace {
// The controller relies on this sequence: it ignores results until a new game has been started,
// takes its snapshot of the old scores before the level, and saves the new score when the level is
// resolved.
void ListenToLevels(core::Binding& project, BestScoresController& scores) {
  auto& signals = project.Get<base::GlobalSignals>();
  project.Listen(signals.NewGameStarted, [&scores] { scores.OnNewGameStarted(); });
  project.Listen(signals.PreLevelStarted, [&scores](const auto& level) { scores.OnPreLevelStarted(level); });
  project.Listen(signals.LevelResolved, [&scores](const auto& level) { scores.OnLevelResolved(level); });
}

void AddToAnalytics(core::Binding& project, BestScoresController& scores) {
  // Scores are looked up when analytics calls this function, not when it is registered, so the
  // periods are those of the current day.
  project.Get<game::FeatureAnalytics>().BestScores = [&scores](base::LevelDifficulty difficulty) {
    using enum BestScoreType;
    const auto getScore = [&](BestScoreType type) { return scores.GetCurrentBestScore(difficulty, type); };
    return game::FeatureAnalytics::Scores{.Day = getScore(Daily),
                                          .Week = getScore(Weekly),
                                          .Month = getScore(Monthly),
                                          .Total = getScore(AllTime)};
  };
}

void AddToScreens(core::Binding& project, BestScoresController& scores) {
  // The lambda below copies this struct, because the local variable is gone by the time a game
  // window is created.
  const BestScoresGameWindowComponent::Services services{.Scores = scores,
                                                         .Signals = project.Get<base::GlobalSignals>(),
                                                         .Texts = project.Get<ui::LocalizationController>()};
  project.Get<game::GameWindowFeatures>().Components.push_back([services](game::GameWindowModel& window) {
    return std::make_unique<BestScoresGameWindowComponent>(window, services);
  });
  project.services.Bind<menu::IBestScoresWinScreen>(std::make_unique<BestScoresWinScreenController>(scores));
  project.Get<game::WinWidgetFeatures>().Add(game::WinWidget::BestScores, [&scores] {
    return std::make_unique<BestScoresWinScreenWidgetProvider>(scores);
  });
  project.Get<menu::MainMenuSlots>().BestScores = engine::Template("layouts/best_scores/menu_line");
}
}  // namespace

void RegisterTypes(engine::Types& types) {
  types.Add<BestScoresGameScreenView>("BestScoresGameScreenView");
  types.Add<BestScoresMainScreenWidget>("BestScoresMainScreenWidget");
  types.Add<BestScoresWinScreenView>("BestScoresWinScreenView");
  types.Add<BestScoresWinScreenWidget>("BestScoresWinScreenWidget");
  types.Add<BestScoresWinScreenWidgetRow>("BestScoresWinScreenWidgetRow");
}

void Bind(core::Binding& project) {
  const auto& config = project.Get<core::IConfigController>();
  const auto* puzzleOfTheDay = project.GetInstance<puzzle_of_the_day::SudokuOfTheDayModel>();
  const bool isPuzzleOfTheDayEnabled = puzzleOfTheDay && puzzleOfTheDay->IsEnabled();
  // Returning before the first binding leaves the feature completely unconnected: no save file
  // object, no listeners and no screens.
  if (!HasBestScores(project.Get<platform::FeatureConfig>(), config, isPuzzleOfTheDayEnabled)) return;
  auto& scores = project.Bind<BestScoresController>(config, project.SaveFile("best_scores.dat"));
  // Both interfaces refer to the one controller, so a reset through statistics also affects what
  // the game screens show.
  project.services.BindExisting<game::IBestScoresController>(scores);
  project.services.BindExisting<statistics::IBestScoresStatistics>(scores);
  ListenToLevels(project, scores);
  AddToAnalytics(project, scores);
  AddToScreens(project, scores);
}

}  // namespace best_scores
