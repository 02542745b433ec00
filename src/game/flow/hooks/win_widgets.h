// Lets features add widgets to the win screen, in a list below the result.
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
#include "game/flow/hooks/widget_controller.h"
#include "game/flow/scenes/cross_scene_data.h"

namespace game {

// Creates a widget on the win screen from a template, and shows and animates it. Derive from this class if
// the widget needs data, or if it has an animation of its own.
class WinScreenWidgetWrapper {
 public:
  explicit WinScreenWidgetWrapper(engine::Template widget) : _widgetController(std::move(widget)) {}
  virtual ~WinScreenWidgetWrapper() = default;

  const engine::Template& WidgetController() const { return _widgetController; }
  AbstractWidgetController* Instance() const { return _instance.Get(); }  // null until the widget is created
  void SetInstance(AbstractWidgetController* widget) { _instance = widget; }
  virtual void Init() { _instance->Initialize({}); }
  virtual void Show(bool /*firstShow*/) { _instance->Show(); }  // `firstShow` is true while the screen opens

  // If this returns true, Animate() is called when all widgets are visible. If ShouldFocusForAnimation()
  // returns true, the list scrolls to the widget first.
  virtual bool HasIsolatedAnimation() const { return false; }
  virtual bool ShouldFocusForAnimation() const { return false; }
  virtual void Animate(ui::Action onComplete) { ui::Run(onComplete); }

  // Creates the widget with a shadow around it, invisible at first. `onStateChanged` is called whenever it
  // shows or hides itself.
  void CreateInstance(engine::Node& parent, ui::Action onStateChanged);
  void DestroyInstance();
  // Calls `action` with the widget. If `action` throws an exception, removes the widget and returns false.
  // Also returns false if there is no widget.
  bool Try(std::string_view actionName, const std::function<void(AbstractWidgetController&)>& action);
  void TryAnimate(ui::Action onComplete);  // calls `onComplete` even after an exception

 protected:
  base::Ref<AbstractWidgetController> _instance;

 private:
  void RemoveFromScreen(AbstractWidgetController& widget);

  engine::Template _widgetController;
  std::array<base::Subscription, 2> _stateChanges;
};
using WinScreenWidgets = std::vector<std::shared_ptr<WinScreenWidgetWrapper>>;

// For widgets without data and animation.
using DefaultWinScreenWidgetWrapper = WinScreenWidgetWrapper;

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

// The widgets on the win screen, from top to bottom.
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

// Lets features register their widgets for the win screen.
class WinWidgetFeatures {
 public:
  using ProviderFactory = std::function<std::unique_ptr<IWidgetProvider>()>;
  void Add(WinWidget widget, ProviderFactory createProvider) {
    _providerFactories[static_cast<std::size_t>(widget)] = std::move(createProvider);
  }
  // Returns the providers of all registered widgets, from top to bottom.
  std::vector<std::unique_ptr<IWidgetProvider>> CreateProviders() const;

 private:
  std::array<ProviderFactory, static_cast<std::size_t>(WinWidget::Count)> _providerFactories;
};

}  // namespace game
