// The loaded scenes, what is new, and what is to be freed. A scene is a layout under `scenes/`.
//
//   engine.GetScenes().Load("Menu");     // only notes it; the old scenes go and the new one comes after
//                                        // the frame, then `Loaded` is raised with its name
#pragma once

#include <functional>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "base/signal.h"
#include "engine/scene/node.h"

namespace engine {

class Scene : public base::Tracked {
 public:
  Scene(std::string name, Node& root) : _name(std::move(name)), _root(root) {}
  const std::string& Name() const { return _name; }
  Node& Root() const { return _root; }

 private:
  std::string _name;
  Node& _root;
};

class Scenes {
 public:
  explicit Scenes(Engine& engine);
  ~Scenes();

  enum class Mode { Replace, Add };
  void Load(std::string name, Mode mode = Mode::Replace);
  void Unload(std::string_view name);  // returns at once; after the frame it is gone
  base::Signal<const std::string&> Loaded;

  Scene* Find(std::string_view name) const;  // among the loaded ones
  const std::vector<std::unique_ptr<Scene>>& All() const { return _scenes; }
  // Survives every change of scene: its root belongs to no scene.
  Node& PersistentRoot() const { return *_persistent; }
  void Keep(Node& node) { node.SetParent(_persistent, KeepPlace::World); }

  // The first active one in all scenes, in loading order, then among the persistent nodes.
  template <class T>
  T* FindFirst() const {
    for (const auto& scene : _scenes)
      if (T* found = scene->Root().GetInChildren<T>(false)) return found;
    return _persistent->GetInChildren<T>(false);
  }

  void ChangeScenes();  // the last step of a frame
  void CloseAll();
  // In loading order, then the persistent one.
  void ForEachRoot(const std::function<void(Node&)>& visit) const;
  // Every live component, also of inactive nodes, as long as it has been created.
  void Tell(std::string_view hook, const std::function<void(Component&)>& call);

 private:
  struct Request {
    std::string name;
    enum class Kind { Replace, Add, Unload } kind;
  };
  void Open(const std::string& name);
  void Close(std::size_t index);

  Engine& _engine;
  Node* _persistent;  // like every root, freed through Destroy
  std::vector<std::unique_ptr<Scene>> _scenes;
  std::vector<Request> _requests;
};

}  // namespace engine
