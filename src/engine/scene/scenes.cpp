#include "engine/scene/scenes.h"

#include "engine/engine.h"
#include "engine/scene/component.h"
#include "engine/scene/layout.h"
#include "engine/scene/node_life.h"

namespace engine {

Scenes::Scenes(Engine& engine)
    : _engine(engine), _persistent(std::make_unique<Node>(engine, "persistent").release()) {
  engine.GetLife().MakeRoot(*_persistent);
}

Scenes::~Scenes() {
  CloseAll();
}

void Scenes::CloseAll() {
  while (!_scenes.empty()) Close(_scenes.size() - 1);
  if (Node* persistent = std::exchange(_persistent, nullptr)) persistent->Destroy();
  _engine.GetLife().FreeDestroyed();
}

void Scenes::Load(std::string name, Mode mode) {
  _requests.push_back({std::move(name), mode == Mode::Replace ? Request::Kind::Replace : Request::Kind::Add});
}

void Scenes::Unload(std::string_view name) {
  _requests.push_back({std::string(name), Request::Kind::Unload});
}

Scene* Scenes::Find(std::string_view name) const {
  for (const auto& scene : _scenes)
    if (scene->Name() == name) return scene.get();
  return nullptr;
}

void Scenes::ChangeScenes() {
  const auto requests = std::move(_requests);
  _requests.clear();
  for (const Request& request : requests) {
    for (std::size_t i = _scenes.size(); i-- > 0;)
      if (request.kind == Request::Kind::Replace ||
          (request.kind == Request::Kind::Unload && _scenes[i]->Name() == request.name))
        Close(i);
    if (request.kind != Request::Kind::Unload) Open(request.name);
  }
}

void Scenes::Close(std::size_t index) {
  _scenes[index]->Root().Destroy();
  _engine.GetLife().FreeDestroyed();
  _scenes.erase(_scenes.begin() + static_cast<std::ptrdiff_t>(index));
}

void Scenes::Open(const std::string& name) {
  auto root = std::make_unique<Node>(_engine, name);
  Node& scene = *root;
  const bool isMade = Guard("Scenes.Load " + name, [&] { CreateLayout(_engine, "scenes/" + name, &scene); });
  if (!isMade) return;
  // It counts as loaded from before its first hook, for a menu opens its window while it is being made.
  _scenes.push_back(std::make_unique<Scene>(name, *root.release()));
  _engine.GetLife().MakeRoot(scene);
  Guard("Scenes.Loaded " + name, [&] { Loaded.Invoke(name); });
  Tell("OnSceneLoaded", [&](Component& component) { component.OnSceneLoaded(name); });
}

void Scenes::Tell(std::string_view hook, const std::function<void(Component&)>& call) {
  std::vector<base::Ref<Component>> all;
  const auto collect = [&](Node& root) {
    for (Component* component : root.GetAllInChildren<Component>()) all.emplace_back(component);
  };
  for (const auto& scene : _scenes) collect(scene->Root());
  collect(*_persistent);
  for (const auto& component : all)
    if (component && component->IsCreated()) Guard(*component, hook, [&] { call(*component); });
}

}  // namespace engine
