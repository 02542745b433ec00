// What features show on the win screens, in a list below the result. A feature brings a provider, which adds
// a wrapper for each widget that fits the level just won; the screen makes the widgets and plays them in.
//
//   class CupWidgetProvider final : public BaseWidgetProvider {
//     void AddWidgetsInternal(WinScreenWidgets& widgets) override {
//       widgets.push_back(std::make_shared<DefaultWinScreenWidgetWrapper>(engine::Template("layouts/cup")));
//     }
//   };
//   ProjectContext::Get<WinWidgetFeatures>().Add(WinWidget::Events, [] { return std::make_unique<…>(); });
#pragma once

#include <array>
#include <functional>
#include <memory>
#include <vector>

#include "engine/scene/layout.h"
#include "game/flow/scenes/cross_scene_data.h"
#include "ui/views/widget_controller.h"

namespace game {

// A template, the widget made from it, and how that wants to be animated.
class WinScreenWidgetWrapper {
 public:
  explicit WinScreenWidgetWrapper(engine::Template widget) : _widgetController(std::move(widget)) {}
  virtual ~WinScreenWidgetWrapper() = default;

  const engine::Template& WidgetController() const { return _widgetController; }
  virtual ui::AbstractWidgetController* Instance() const = 0;  // none before it was made
  // Keeps it if it is of the right kind.
  virtual void SetInstance(ui::AbstractWidgetController* widget) = 0;
  virtual void Init() = 0;
  virtual void Show(bool firstShow) = 0;  // `firstShow`: while the screen opens

  // An animation of its own, after all widgets have appeared; the list may scroll to it first.
  virtual bool HasIsolatedAnimation() const { return false; }
  virtual bool ShouldFocusForAnimation() const { return false; }
  virtual void Animate(ui::Action onComplete) { ui::Run(onComplete); }

  // Makes the widget, hidden and transparent; `onStateChanged` hears when it shows or hides itself.
  void CreateInstance(engine::Node& parent, ui::Action onStateChanged);
  void DestroyInstance();
  // The screens ask everything of their widgets through this, for the player must get past one that throws:
  // it is dropped. False when there is none, or none any more.
  bool Try(std::string_view hook, const std::function<void(ui::AbstractWidgetController&)>& action);
  void TryAnimate(ui::Action onComplete);  // `onComplete` runs once in any case

 private:
  engine::Template _widgetController;
  std::array<base::Subscription, 2> _stateChanges;
};
using WinScreenWidgets = std::vector<std::shared_ptr<WinScreenWidgetWrapper>>;

template <class T>
class WinScreenWidgetWrapperOf : public WinScreenWidgetWrapper {
 public:
  using WinScreenWidgetWrapper::WinScreenWidgetWrapper;
  T* Instance() const override { return _instance.Get(); }
  void SetInstance(ui::AbstractWidgetController* widget) override { _instance = dynamic_cast<T*>(widget); }

 protected:
  base::Ref<T> _instance;
};

class DefaultWinScreenWidgetWrapper final : public WinScreenWidgetWrapperOf<ui::AbstractWidgetController> {
 public:
  using WinScreenWidgetWrapperOf::WinScreenWidgetWrapperOf;
  void Init() override { _instance->Initialize({}); }
  void Show(bool) override { _instance->Show(); }
};

class IWidgetProvider {
 public:
  virtual ~IWidgetProvider() = default;
  virtual void AddWidgets(WinScreenWidgets& widgets) = 0;
};

class BaseWidgetProvider : public IWidgetProvider {
 public:
  explicit BaseWidgetProvider(std::vector<base::GameType> excludedGameTypes = {});
  void AddWidgets(WinScreenWidgets& widgets) final;

 protected:
  virtual void AddWidgetsInternal(WinScreenWidgets& widgets) = 0;
  const CrossSceneData& Level() const { return _crossSceneData; }

 private:
  const CrossSceneData& _crossSceneData;
  std::vector<base::GameType> _excludedGameTypes;
};

// In the order in which they stand on the screen.
enum class WinWidget {
  Avatars,
  SudokuOfTheDay,
  BestScores,
  UserProgress,
  Events,
  Tournaments,
  Statistics,
  Count
};

// Which provider is made for each place when a level opens. One for the running game.
class WinWidgetFeatures {
 public:
  using Make = std::function<std::unique_ptr<IWidgetProvider>()>;
  void Add(WinWidget widget, Make make) { _makers[static_cast<std::size_t>(widget)] = std::move(make); }
  const Make& Find(WinWidget widget) const { return _makers[static_cast<std::size_t>(widget)]; }

 private:
  std::array<Make, static_cast<std::size_t>(WinWidget::Count)> _makers;
};

}  // namespace game
