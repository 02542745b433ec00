// Measures three weeks of play after a year of history. A simulated player visits all kinds of screens and
// levels. The benchmark's argument is an index into `Tours`.
#include <benchmark/benchmark.h>

#include "base/text.h"
#include "bench/engine/frame_timer.h"
#include "bench/tools/play-year/history.h"
#include "bench/tools/play-year/memory.h"
#include "core/services/project_context.h"
#include "engine/draw/renderer.h"
#include "tools/drive/frame_runner.h"
#include "tools/drive/windows.h"
#include "tools/play-year/simulated_year.h"

namespace year {
namespace {

constexpr int DaysPerTour = 21;
struct Tour {
  const char* options;
  // Don't use the configuration "holiday" here. It unlocks avatars by points instead of wins, which doesn't
  // match this player's saved data.
  const char* configuration;
};
constexpr Tour Tours[]{
    {"--seed 1", "{}"},
    {"--seed 2 --device tablet --language de",
     R"({"groups": {"ab_math_new": null}, "server": {"events": {"holiday": {"levels": "own"}}}})"},
    {"--seed 3 --device small-phone --language ja", "{}"}};

app::StartOptions CreateTourOptions(const YearOfHistory& history, const benchmark::State& state) {
  const Tour& tour = Tours[state.range(0)];
  app::StartOptions options = history.ParseOptions(tour.options);
  options.config = options.engine.dataFolder / "tour.json";
  base::WriteFileSafely(options.config, tour.configuration);
  return options;
}

// Launches the game without measuring it, because the first launch checks all downloaded packages again.
void CheckDownloadedPackages(TestDevice& device) {
  device.Start();
  device.Do("wait 5");
  device.Quit();
}

// Draws the current screen between two measured frames, so that the benchmark doesn't include the graphics
// driver's initialisation, nor the upload of glyphs and pictures that the player already sees.
void PrepareGraphicsDriver(engine::Engine& engine) {
  engine.GetRenderer().ReadScreen();
}

// Starts the game if it isn't running, and makes it use `runner` for all frames.
void EnsureGameRunsWithFrameRunner(TestDevice& device, drive::IFrameRunner& runner) {
  device.Start();
  const bool hasFrameRunner = core::ProjectContext::GetInstance<drive::IFrameRunner>() != nullptr;
  if (hasFrameRunner) return;
  core::ProjectContext::Current()->Services().BindExisting(runner);
  device.Do("wait 2");
  PrepareGraphicsDriver(device.Process().Engine());
}

// Plays for three weeks. Returns the number of different screens that were opened.
double PlayTourAndCountScreens(const app::StartOptions& options, drive::IFrameRunner& runner) {
  const bool measuresOneProcess = true;
  SimulatedYear simulation(options, measuresOneProcess);
  TestDevice& device = simulation.GetDevice();
  CheckDownloadedPackages(device);
  while (simulation.Day() <= DaysPerTour) {
    EnsureGameRunsWithFrameRunner(device, runner);
    simulation.PlayDay();
  }
  return static_cast<double>(device.summaryCounts["screens"].size());
}

class SlowestFrameRecorder final : public drive::IFrameRunner {
 public:
  void RunFrame(engine::Engine& engine) override {
    if (engine.FrameNumber() == 0) _isStarting = true;
    const double seconds = _timer.Frame(engine);
    const std::vector<std::string> windowIds = drive::ListOpenWindows(engine);
    const std::string screen = windowIds.empty() ? "between scenes" : windowIds.back();
    double& slowestFrame = _isStarting ? slowestFrameAtStart : slowestFrameByScreen[screen];
    slowestFrame = std::max(slowestFrame, seconds);
    if (!windowIds.empty()) _isStarting = false;
    const std::string screenAndWidth = base::Format("{0} {1}", screen, engine.GetDevice().Width());
    const bool isNewScreen = screenAndWidth != _previousScreenAndWidth;
    // The game draws every frame, but this would take too long here.
    constexpr std::uint32_t FramesBetweenDrawings = 30;
    if (isNewScreen || engine.FrameNumber() % FramesBetweenDrawings == 0) PrepareGraphicsDriver(engine);
    _previousScreenAndWidth = screenAndWidth;
  }

  // The slowest frame before the first window is created. It isn't part of the result, because players only
  // see a static icon then.
  double slowestFrameAtStart = 0;
  std::map<std::string, double> slowestFrameByScreen;

 private:
  test::FrameTimer _timer;
  std::string _previousScreenAndWidth;
  bool _isStarting = true;
};

// Measures the slowest frame in three weeks of play. Target: less than 16 ms. The benchmark's label lists the
// slowest screens.
void SlowestFrameOfTour(benchmark::State& state) {
  constexpr std::size_t ListedScreens = 5;
  for (auto _ : state) {
    const YearOfHistory history;
    SlowestFrameRecorder recorder;
    state.counters["screens"] = PlayTourAndCountScreens(CreateTourOptions(history, state), recorder);
    state.counters["start_ms"] = recorder.slowestFrameAtStart * 1000;
    std::vector<std::pair<double, std::string>> slowestScreens;
    for (const auto& [screen, seconds] : recorder.slowestFrameByScreen)
      slowestScreens.emplace_back(seconds, screen);
    std::ranges::sort(slowestScreens, std::greater());
    std::string label;
    for (const auto& [seconds, screen] : std::span(slowestScreens).first(ListedScreens))
      label += base::Format("{0} {1:0.0}; ", screen, seconds * 1000);
    state.SetLabel(label);
    state.SetIterationTime(slowestScreens.front().first);
  }
}
BENCHMARK(SlowestFrameOfTour)
    ->DenseRange(0, 2)
    ->Unit(benchmark::kMillisecond)
    ->UseManualTime()
    ->Iterations(1);

// Only draws one frame every two seconds, because drawing is slow. All frames still load their pictures.
class RarelyDrawingFrameRunner final : public drive::IFrameRunner {
 public:
  void RunFrame(engine::Engine& engine) override {
    constexpr int FramesPerDrawnFrame = 120;
    const bool mustDraw = engine.FrameNumber() % FramesPerDrawnFrame == 0;
    engine.GetRenderer().DrawOnlyForScreenshots(!mustDraw);
    _timer.Frame(engine);
  }

 private:
  test::FrameTimer _timer;
};

// Measures the peak memory during three weeks of play. Target: at most 223 MB on a phone, if the game runs in
// a visible window. Run only one tour per process. Otherwise, the result may be the peak of an earlier tour.
void PeakMemoryOfTour(benchmark::State& state) {
  for (auto _ : state) {
    const YearOfHistory history;
    app::StartOptions options = CreateTourOptions(history, state);
    options.engine.isOffscreen = !HasDisplay();
    RarelyDrawingFrameRunner runner;
    state.counters["screens"] = PlayTourAndCountScreens(options, runner);
    ReportPeakMemory(state, base::ReadText("/proc/self/status").value());
  }
}
BENCHMARK(PeakMemoryOfTour)->DenseRange(0, 2)->Unit(benchmark::kSecond)->Iterations(1);

}  // namespace
}  // namespace year
