/*
 * Turns the widgets that event modules offer for a won level into wrappers that the win screen can
 * drive. AddWidgetsInternal asks the API for the widgets matching the level's game type, drops
 * those that don't fit the level, and moves each remaining pair into its own wrapper. The wrapper
 * keeps the pair, because Init binds the widget to the pair's event and later shows use its data
 * again.
 */
#include "features/events/host/events_widget_provider.h"

#include "features/events/public_api.h"
#include "features/events/screens/event_bound.h"
#include "features/events/screens/win_screen_widget.h"
#include "game/flow/kinds/level_meta_infos.h"
#include "game/flow/scenes/cross_scene_data.h"

namespace events {

namespace {
class EventsCoreWinScreenWidgetWrapper final : public game::WinScreenWidgetWrapper {
 public:
  // The base class is initialized before `_pair`, so the template is read from `pair` before the
  // pair is moved.
  explicit EventsCoreWinScreenWidgetWrapper(WinScreenWidgetPair pair)
      : WinScreenWidgetWrapper(pair.WidgetTemplate), _pair(std::move(pair)) {}

  void Init() override {
    // The event is set before Initialize, so the widget already has it when its data arrives.
    // Casting to a reference throws std::bad_cast if the widget isn't an event widget.
    dynamic_cast<EventWinScreenWidgetBase&>(*_instance).SetEvent(_pair.Event);
    if (_pair.Event) BindToEvent(_instance->node(), *_pair.Event);
    _instance->Initialize(_pair.Data);
  }
  void Show(bool firstShow) override {
    // Init has already passed the data for the first show, so only later shows pass it again.
    if (!firstShow) _instance->Initialize(_pair.Data);
    _instance->Show();
    // A shared animation starts here, without a completion callback. An isolated one is started
    // through Animate, which passes a callback on.
    if (firstShow && Animates(game::WidgetAnimationType::Shared)) _instance->LaunchAnimation({});
  }
  bool HasIsolatedAnimation() const override { return Animates(game::WidgetAnimationType::Isolated); }
  bool ShouldFocusForAnimation() const override { return _instance && _instance->IsNeedFocusForAnimation(); }
  void Animate(ui::Action onComplete) override { _instance->LaunchAnimation(std::move(onComplete)); }

 private:
  bool Animates(game::WidgetAnimationType type) const {
    return _instance && _instance->HasAnimation() && _instance->AnimationType() == type;
  }

  WinScreenWidgetPair _pair;
};

bool IsWidgetVisible(const WinScreenWidgetPair& pair, const game::ILevelMetaInfo& levelWon) {
  if (pair.EventTypeId == EventCoreType::PreparationForHoliday) return false;
  // Croco quest widgets need a croco quest level; widgets of the remaining types pass for each
  // level.
  return pair.EventTypeId != EventCoreType::CrocoQuest || game::IsCrocoQuest(&levelWon);
}
}  // namespace

void EventsWidgetProvider::AddWidgetsInternal(game::WinScreenWidgets& widgets) {
  const auto& levelWon = Level().LevelMetaInfo;
  if (!levelWon) return;
  for (WinScreenWidgetPair& pair : _api.GetWinScreenWidgets(levelWon->GameType()))
    if (IsWidgetVisible(pair, *levelWon))
      widgets.push_back(std::make_shared<EventsCoreWinScreenWidgetWrapper>(std::move(pair)));
}

}  // namespace events
