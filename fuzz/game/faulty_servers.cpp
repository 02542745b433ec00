#include "fuzz/game/faulty_servers.h"

#include <algorithm>

#include "content/network/server_addresses.h"
#include "core/services/project_context.h"
#include "engine/engine.h"
#include "fuzz/frame/bomb.h"
#include "fuzz/frame/damage.h"
#include "platform/native/simulated_device.h"
#include "tests/support/folders.h"

namespace fuzz {

FaultyServers::FaultyServers(base::Random& random, Tally& tally) : _random(random), _tally(tally) {
  std::filesystem::copy(base::ProgramFolder() / "served", _served.path,
                        std::filesystem::copy_options::recursive);
}

void FaultyServers::Serve(engine::Engine& engine) {
  _servers.emplace(
      servers::Servers::Settings{content::BuiltInRoot, engine.Settings().dataFolder / "servers", _served.path,
                                 core::ProjectContext::Get<platform::SimulatedDevice>().Script().Server});
  engine.GetWeb().SetTransport(
      std::make_unique<engine::InProcessTransport>(engine, [this, &engine](engine::SentRequest request) {
        return Respond(std::move(request), engine.GetRuntime().clock->UtcNow());
      }));
}

void FaultyServers::DamageFiles(std::string_view folder) {
  const std::vector<std::string> paths = servers::ServedFiles(_served.path).ListFiles(folder);
  if (paths.empty()) throw std::logic_error("the simulated servers have no files in " + std::string(folder));
  const std::string& alwaysDamaged = AnyOf(paths, _random);
  for (const std::string& path : paths) {
    // Skip JSON files, because they contain lists that the simulated servers read themselves.
    if (path.ends_with(".json") || (path != alwaysDamaged && !OneIn(3, _random))) continue;
    std::string content = base::ReadText(_served.path / path).value();
    for (int times = _random.Range(1, 4); times > 0; --times) content = Damage(content, _random);
    base::WriteFileSafely(_served.path / path, content);
    ++_tally["damaged files in " + std::string(folder)];
  }
}

void FaultyServers::PutBombs(std::string_view folder) {
  for (const std::string& path : servers::ServedFiles(_served.path).ListFiles(folder)) {
    const base::Path file = _served.path / path;
    base::WriteFileSafely(file, WithBomb(base::ReadText(file).value(), _random));
    ++_tally["decompression bombs in " + std::string(folder)];
  }
}

engine::ServerResponse FaultyServers::Respond(engine::SentRequest request, base::DateTime now) {
  if (!request.address.starts_with(content::BuiltInRoot))
    return {.end = engine::ServerResponse::Ending::Refused};
  request.address.erase(0, std::string_view(content::BuiltInRoot).size());
  const std::string service(servers::Servers::GetServiceName(request.address));
  servers::Response answer = _servers->Serve(std::move(request), now);
  const bool isLying = std::ranges::count(lying, service) > 0;
  if (isLying && tellsMilliseconds) {
    ++_tally["responses with times in milliseconds from " + service];
    for (auto& [name, value] : answer.headers) value = InMilliseconds(value);
    const std::string body = InMilliseconds(base::AsText(answer.body));
    answer.body.assign(body.begin(), body.end());
  } else if (!lying.empty() && !tellsMilliseconds && OneIn(isLying ? 2 : 10, _random)) {
    ++_tally["damaged responses from " + service];
    DamageAnswer(answer);
  }
  return {answer.status, std::move(answer.headers), std::move(answer.body), std::move(answer.file)};
}

void FaultyServers::DamageAnswer(servers::Response& answer) {
  if (!answer.headers.empty() && OneIn(5, _random)) {
    std::string& value =
        std::next(answer.headers.begin(), _random.Range(0, static_cast<int>(answer.headers.size())))->second;
    value = Damage(value, _random);
    return;
  }
  std::string body = answer.file.empty() ? std::string(base::AsText(answer.body))
                                         : base::ReadText(std::exchange(answer.file, {})).value();
  for (int times = _random.Range(1, 3); times > 0; --times) body = Damage(body, _random);
  answer.body.assign(body.begin(), body.end());
}

}  // namespace fuzz
