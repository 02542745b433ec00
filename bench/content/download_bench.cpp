// Measures the longest frame while the game downloads and checks a 20 MB file. Target: at most 16 ms. Uses
// the real clock, because with the simulated clock, frames wait for background work.
#include <benchmark/benchmark.h>

#include <thread>

#include "base/checksum.h"
#include "base/vdr/vdr_packer.h"
#include "content/cached/vdcs_content_provider.h"
#include "content/delivery/resources_provider.h"
#include "content/network/server_addresses.h"
#include "engine/draw/renderer.h"
#include "engine/engine.h"
#include "engine/scene/component.h"
#include "engine/scene/node.h"
#include "engine/scene/scenes.h"
#include "servers/frame/built_in_servers.h"
#include "tests/core/temporary_folder.h"

namespace {

struct GameWithServedFile final : content::IApplication {
  GameWithServedFile() {
    constexpr std::size_t FileSize = 20 << 20;
    const bool mustCompress = false;
    std::string ignoredError;
    base::MakeFolder(servedFile.parent_path());
    base::PackResources({{"big", base::Bytes(FileSize, 7)}}, servedFile, mustCompress, ignoredError);
    engine.GetRenderer().DrawOnlyForScreenshots(true);
    engine.Frame();
  }
  std::string Eaid() const override { return "app"; }
  std::string Euid() const override { return "user"; }
  std::string Version() const override { return "1"; }
  std::string LanguageCode() const override { return "en"; }

  // Runs frames until `isDone` returns true. Returns the duration of the longest one in seconds.
  double MeasureLongestFrameUntil(const std::function<bool()>& isDone) {
    constexpr int MaxFrames = 20'000;
    std::chrono::duration<double> longest{};
    for (int frame = 0; frame < MaxFrames && !isDone(); ++frame) {
      const auto start = std::chrono::steady_clock::now();
      engine.Frame();
      longest = std::max<std::chrono::duration<double>>(longest, std::chrono::steady_clock::now() - start);
      std::this_thread::sleep_for(std::chrono::milliseconds(1));
    }
    return longest.count();
  }

  const core::TemporaryFolder folder;
  const base::Path servedFile = folder.path / "served/big";
  const content::ServerAddresses addresses{content::BuiltInRoot};
  engine::Engine engine{{.dataFolder = folder.path, .hasSimulatedClock = false}};
  servers::BuiltInServers servers{engine,
                                  {.root = addresses.Root,
                                   .stateFolder = folder.path / "servers",
                                   .servedFolder = servedFile.parent_path()}};
};

void LongestFrameOfDownloadWithChecksum(benchmark::State& state) {
  for (auto _ : state) {
    GameWithServedFile game;
    content::ENetwork network(game.engine);
    const core::ApplicationFolders folders(game.folder.path / "files");
    content::VDCSContentProvider provider({game.engine, game, network, folders},
                                          core::FileDataType::OpsContent, "big");
    bool hasArrived = false;
    provider.RequestContent({.Path = "big",
                             .Crc = *base::Crc32OfFile(game.servedFile),
                             .Cdns = {game.addresses.Root + "/cdn/"},
                             .OnSuccess = [&](const content::Bundle&) { hasArrived = true; }});
    state.SetIterationTime(game.MeasureLongestFrameUntil([&] { return hasArrived; }));
    if (!hasArrived) state.SkipWithError("the download did not finish");
  }
}
BENCHMARK(LongestFrameOfDownloadWithChecksum)->Unit(benchmark::kMillisecond)->UseManualTime()->Iterations(5);

void LongestFrameOfContentDelivery(benchmark::State& state) {
  struct Host final : engine::Component {};
  for (auto _ : state) {
    GameWithServedFile game;
    const content::VGASServerLink link(game.addresses.ContentDelivery);
    const content::DefaultRequestsHeadersProvider headers(game, game.engine.GetDevice());
    Host& host = game.engine.GetScenes().PersistentRoot().AddChild("host").Add<Host>();
    content::ResourcesProvider provider({host, link, headers, game.folder.path / "files"});
    bool hasArrived = false;
    provider.GetResourcePathAsync("big", {[&](const base::Path&) { hasArrived = true; }});
    state.SetIterationTime(game.MeasureLongestFrameUntil([&] { return hasArrived; }));
    if (!hasArrived) state.SkipWithError("the download did not finish");
  }
}
BENCHMARK(LongestFrameOfContentDelivery)->Unit(benchmark::kMillisecond)->UseManualTime()->Iterations(5);

}  // namespace
