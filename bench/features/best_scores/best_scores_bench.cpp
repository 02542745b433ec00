/*
 * Sets up a game in which one correct digit beats today's best score, then measures the frames of
 * the celebration that follows.
 */
#include <benchmark/benchmark.h>

#include "core/services/project_context.h"
#include "engine/draw/renderer.h"
#include "engine/engine.h"
#include "features/best_scores/rules/best_scores_controller.h"
#include "tests/features/statistics/played_games.h"

namespace best_scores {
namespace {

// Measures the animation for a new best score, which lasts 1.7 seconds. Each iteration draws one frame.
void DrawFrameOfNewRecord(benchmark::State& state) {
  test::Scenario scenario;
  scenario.Start({.config = "holiday", .features = {{"statistics", "best_scores"}}});
  auto& scores = core::ProjectContext::Get<BestScoresController>();
  scores.OnNewGameStarted();
  const int lowScore = 1;
  scores.SetScore(scenario.Now().Date(), lowScore, base::LevelDifficulty::Easy);
  scenario.NewGame();
  test::EnterCorrectDigit(scenario);
  // Without this check, the loop would measure ordinary frames if the digit had not beaten the
  // record.
  if (!scores.RecordAnimationInProgress()) return state.SkipWithError("no record is being celebrated");
  scenario.Engine().GetRenderer().DrawOnlyForScreenshots(false);
  for (auto _ : state) scenario.Wait(1.0 / 60);
}
// 90 frames of 1/60 second take 1.5 seconds, so the measurement ends before the animation does.
BENCHMARK(DrawFrameOfNewRecord)->Unit(benchmark::kMillisecond)->Iterations(90);

}  // namespace
}  // namespace best_scores
