// Three more weeks after a year of history, played by play-year's person: every banner and tab, games of all
// kinds, the beginnings and ends of events, and whatever pops up. The argument chooses a line of `Tours`.
#include <benchmark/benchmark.h>

#include "base/text.h"
#include "bench/engine/frame_timer.h"
#include "bench/tools/play-year/history.h"
#include "bench/tools/play-year/memory.h"
#include "core/services/project_context.h"
#include "engine/draw/renderer.h"
#include "tools/drive/frame_runner.h"
#include "tools/drive/windows.h"
#include "tools/play-year/year.h"

namespace year {
namespace {

constexpr int DaysOfATour = 21;
struct Tour {
  const char* options;
  const char* configuration;  // the shipped "holiday" has avatars for points, which this player can't have
};
constexpr Tour Tours[]{
    {"--seed 1", "{}"},
    {"--seed 2 --device tablet --language de",
     R"({"groups": {"ab_math_new": null}, "server": {"events": {"holiday": {"levels": "own"}}}})"},
    {"--seed 3 --device small-phone --language ja", "{}"}};

app::StartOptions OptionsOfTour(const History& history, const benchmark::State& state) {
  const Tour& tour = Tours[state.range(0)];
  app::StartOptions options = history.Options(tour.options);
  options.config = options.engine.dataFolder / "tour.json";
  base::WriteFileSafely(options.config, tour.configuration);
  return options;
}

// Answers how many screens were met.
double PlayTour(const app::StartOptions& options, drive::IFrameRunner& runner) {
  Year year(options, true);
  Handset& handset = year.GetHandset();
  handset.Start();  // the first start of a new program looks at all packs; later ones know them
  handset.Do("wait 5");
  handset.Quit();
  while (year.Day() <= DaysOfATour) {
    handset.Start();
    if (!core::ProjectContext::GetInstance<drive::IFrameRunner>()) {
      core::ProjectContext::Current()->Services().BindExisting(runner);
      handset.Do("wait 2");
      handset.Process()
          .Engine()
          .GetRenderer()
          .ReadScreen();  // the driver has long been at work when a game is won
    }
    year.PlayDay();
  }
  return static_cast<double>(handset.met["screens"].size());
}

class WorstFrames final : public drive::IFrameRunner {
 public:
  void RunFrame(engine::Engine& engine) override {
    if (engine.FrameNumber() == 0) _isStarting = true;
    const double seconds = _timer.Frame(engine);
    const std::vector<std::string> stack = drive::WindowStack(engine);
    const std::string screen = stack.empty() ? "between scenes" : stack.back();
    double& worst = _isStarting ? ofTheStart : byScreen[screen];
    worst = std::max(worst, seconds);
    _isStarting &= stack.empty();
    // A game that draws has long sent the driver its glyphs when it takes a photograph.
    const std::string seen = base::Format("{0} {1}", screen, engine.GetDevice().Width());
    if (std::exchange(_seen, seen) != seen) engine.GetRenderer().ReadScreen();
  }

  double ofTheStart = 0;  // until the first window is made; the icon stands still meanwhile
  std::map<std::string, double> byScreen;

 private:
  test::FrameTimer _timer;
  std::string _seen;
  bool _isStarting = true;
};

// The target: under 16 ms. The label names the worst screens.
void WorstFrameOfATour(benchmark::State& state) {
  constexpr std::size_t Named = 5;
  for (auto _ : state) {
    const History history;
    WorstFrames frames;
    state.counters["screens"] = PlayTour(OptionsOfTour(history, state), frames);
    state.counters["start_ms"] = frames.ofTheStart * 1000;
    std::vector<std::pair<double, std::string>> worst;
    for (const auto& [screen, seconds] : frames.byScreen) worst.emplace_back(seconds, screen);
    std::ranges::sort(worst, std::greater());
    std::string label;
    for (const auto& [seconds, screen] : std::span(worst).first(Named))
      label += base::Format("{0} {1:0.0}; ", screen, seconds * 1000);
    state.SetLabel(label);
    state.SetIterationTime(worst.front().first);
  }
}
BENCHMARK(WorstFrameOfATour)->DenseRange(0, 2)->Unit(benchmark::kMillisecond)->UseManualTime()->Iterations(1);

// Every frame loads its pictures; the driver, which is slow, gets one in two seconds.
class DrawnFrames final : public drive::IFrameRunner {
 public:
  void RunFrame(engine::Engine& engine) override {
    engine.GetRenderer().DrawOnlyWhenRead(engine.FrameNumber() % 120 != 0);
    _timer.Frame(engine);
  }

 private:
  test::FrameTimer _timer;
};

// The target: under 190 MB in a window. Run each alone, for what others have left in the process counts.
void PeakMemoryOfATour(benchmark::State& state) {
  for (auto _ : state) {
    const History history;
    app::StartOptions options = OptionsOfTour(history, state);
    options.engine.isOffscreen = !HasDisplay();
    DrawnFrames frames;
    state.counters["screens"] = PlayTour(options, frames);
    ReportPeakMemory(state, base::ReadText("/proc/self/status").value());
  }
}
BENCHMARK(PeakMemoryOfATour)->DenseRange(0, 2)->Unit(benchmark::kSecond)->Iterations(1);

}  // namespace
}  // namespace year
