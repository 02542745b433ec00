/*
 * Answers the game's web requests inside the process and spoils some of the answers. The
 * constructor copies the served files, so DamageFiles and AddDecompressionBombs change only that
 * copy. ReplaceServersOf starts servers on it and directs the engine's requests to Respond, which
 * lets these servers answer and then passes the response through InsertFaults. Random choices come
 * from the caller's generator, and the damage is counted in the caller's map.
 */
#include "fuzz/game/faulty_servers.h"

#include <algorithm>

#include "content/network/server_addresses.h"
#include "core/services/project_context.h"
#include "engine/engine.h"
#include "fuzz/frame/damage.h"
#include "fuzz/frame/decompression_bomb.h"
#include "platform/simulated_device/simulated_device.h"
#include "tests/support/folders.h"

namespace fuzz {

namespace {
void ConvertTimesInResponse(servers::Response& response) {
  for (auto& [name, value] : response.headers) value = ConvertTimesToMilliseconds(value);
  const std::string body = ConvertTimesToMilliseconds(base::AsText(response.body));
  response.body.assign(body.begin(), body.end());
}
}  // namespace

FaultyServers::FaultyServers(base::Random& random, DamageCounts& damageCounts)
    : _random(random), _damageCounts(damageCounts) {
  // Without the recursive option, only the files directly in this folder would be copied, not
  // those in its subfolders.
  std::filesystem::copy(base::ProgramFolder() / "served", _servedFolder.path,
                        std::filesystem::copy_options::recursive);
}

// Can be called again for each launch: emplace destroys the earlier servers and creates new ones,
// while damaged files stay in the copy.
void FaultyServers::ReplaceServersOf(engine::Engine& engine) {
  auto& device = core::ProjectContext::Get<platform::SimulatedDevice>();
  _servers.emplace(servers::Servers::Settings{.root = content::BuiltInRoot,
                                              .stateFolder = engine.Settings().dataFolder / "servers",
                                              .servedFolder = _servedFolder.path,
                                              .serviceSettings = device.Script().Server});
  // The lambda refers to this object and to the engine, so both must exist for as long as the
  // transport can call it. FuzzRound declares its servers before its game, so the game is
  // destroyed first.
  const auto respond = [this, &engine](engine::SentRequest request) {
    return Respond(std::move(request), engine.GetRuntime().clock->UtcNow());
  };
  engine.GetWeb().SetTransport(std::make_unique<engine::InProcessTransport>(engine, respond));
}

void FaultyServers::DamageFiles(std::string_view folder) {
  const std::vector<std::string> paths = servers::ServedFiles(_servedFolder.path).ListFiles(folder);
  // An empty folder would leave ChooseFrom nothing to choose from, and the round would damage
  // nothing.
  if (paths.empty()) throw std::logic_error("the simulated servers have no files in " + std::string(folder));
  const std::string& alwaysDamagedPath = ChooseFrom(paths, _random);
  for (const std::string& path : paths) {
    // Don't damage JSON files, because the simulated servers read them themselves.
    const bool isReadByServers = path.ends_with(".json");
    if (isReadByServers) continue;
    if (path != alwaysDamagedPath && !OneIn(3, _random)) continue;
    std::string content = base::ReadText(_servedFolder.path / path).value();
    for (int damages = _random.Range(1, 4); damages > 0; --damages) content = Damage(content, _random);
    base::WriteFileSafely(_servedFolder.path / path, content);
    ++_damageCounts["damaged files in " + std::string(folder)];
  }
}

void FaultyServers::AddDecompressionBombs(std::string_view folder) {
  for (const std::string& path : servers::ServedFiles(_servedFolder.path).ListFiles(folder)) {
    const base::Path file = _servedFolder.path / path;
    base::WriteFileSafely(file, AddDecompressionBomb(base::ReadText(file).value(), _random));
    ++_damageCounts["decompression bombs in " + std::string(folder)];
  }
}

engine::ServerResponse FaultyServers::Respond(engine::SentRequest request, base::DateTime now) {
  constexpr std::string_view Root = content::BuiltInRoot;
  if (!request.address.starts_with(Root)) return {.end = engine::ServerResponse::Ending::Refused};
  request.address.erase(0, Root.size());
  // The name gets its own string because the next line moves the request away.
  const std::string service(servers::Servers::GetServiceName(request.address));
  servers::Response response = _servers->Serve(std::move(request), now);
  InsertFaults(response, service);
  return {.status = response.status,
          .headers = std::move(response.headers),
          .body = std::move(response.body),
          .file = std::move(response.file)};
}

void FaultyServers::InsertFaults(servers::Response& response, const std::string& service) {
  // This comes before the check for milliseconds, so clearing the list also ends the conversion of
  // times. CheckNextStart clears it before its last launch.
  if (testedServices.empty()) return;
  const bool isTested = std::ranges::count(testedServices, service) > 0;
  if (convertsTimesToMilliseconds) {
    if (!isTested) return;
    ++_damageCounts["responses with times in milliseconds from " + service];
    ConvertTimesInResponse(response);
    return;
  }
  const int responsesPerDamage = isTested ? 2 : 10;
  if (!OneIn(responsesPerDamage, _random)) return;
  ++_damageCounts["damaged responses from " + service];
  DamageResponse(response);
}

void FaultyServers::DamageResponse(servers::Response& response) {
  // A response gets either a damaged header value or a damaged body, not both. Without headers
  // there is no entry to choose, so the body is damaged.
  if (!response.headers.empty() && OneIn(5, _random)) {
    const int headerIndex = _random.Range(0, static_cast<int>(response.headers.size()));
    std::string& headerValue = std::next(response.headers.begin(), headerIndex)->second;
    headerValue = Damage(headerValue, _random);
    return;
  }
  std::string body(base::AsText(response.body));
  if (!response.file.empty()) {
    body = base::ReadText(response.file).value();
    // The damaged text now travels in the body, so the response must no longer name the file. The
    // file itself stays unchanged for later requests.
    response.file.clear();
  }
  for (int damages = _random.Range(1, 3); damages > 0; --damages) body = Damage(body, _random);
  response.body.assign(body.begin(), body.end());
}

}  // namespace fuzz
