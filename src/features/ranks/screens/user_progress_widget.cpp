#include "features/ranks/screens/user_progress_widget.h"

#include <algorithm>

#include "core/services/project_context.h"

namespace ranks {

using Placement = UserProgressWidgetPlacement;

namespace {
UserProgressManager& GetManager() {
  return core::ProjectContext::Get<UserProgressManager>();
}

UserProgressWidget& CreateWidget(engine::Node& parent, Placement placement) {
  auto& widget = UserProgressWidget::Layout().Make<UserProgressWidget>(parent);
  widget.node().SetAnchors({{0, 0}, {1, 1}});
  widget.node().SetSizeDelta({0, 0});
  widget.Init(GetManager(), placement);
  return widget;
}
}  // namespace

// --- widget

void UserProgressWidget::ViewData::Describe(engine::Fields& fields) {
  fields("placement", Placement);
  fields("type", Type);
  fields("layout", Layout);
}

void UserProgressWidget::Describe(engine::Fields& fields) {
  SettingsDrivenWidget::Describe(fields);
  fields("view", _views);
}

const engine::Template* UserProgressWidget::FindLayout() const {
  for (const ViewData& viewData : _views)
    if (viewData.Placement == _placement && UserProgressType{viewData.Type} == _manager->Type())
      return &viewData.Layout;
  return nullptr;
}

void UserProgressWidget::Init(UserProgressManager& manager, Placement placement) {
  _manager = &manager;
  _placement = placement;
  const engine::Template* layout = FindLayout();
  const bool showsOnlyExperience = manager.Type() == UserProgressType::Experience;
  const bool isEmptyInMenu =
      placement == Placement::MainScreen && showsOnlyExperience && manager.Experience() == 0;
  if (isEmptyInMenu || !layout) return node().SetActive(false);
  _view = layout->Make<UserProgressWidgetBaseView>(ContentParent());
  node().SetActive(true);
  const bool withAnimation = false;
  UpdateView(withAnimation);
  Listen(manager.ChangedByDebugMenu, [this] { UpdateView(withAnimation); });
  OnShow.Invoke();
}

void UserProgressWidget::Init() {
  if (!_manager) Init(GetManager(), Placement::WinScreenWidget);
}

void UserProgressWidget::UpdateView(bool withAnimation) {
  if (!_view) return;
  const bool isMainBlock = _placement == Placement::WinScreenContent;
  UserProgressWidgetData data = _manager->GetWidgetData();
  data.StartupDelay = isMainBlock && _manager->Type() != UserProgressType::Rank2 ? 1.5f : 1.0f;
  _view->Init(std::move(data), withAnimation || isMainBlock || _placement == Placement::WinScreenWidget);
}

void UserProgressWidget::Show() {
  if (_placement == Placement::WinScreenWidget) Animate();
  OnShow.Invoke();
}

void UserProgressWidget::Animate() {
  if (!_view || _isAnimated) return;
  _isAnimated = true;
  _view->Animate();
}

// --- placements

// Returns true even if there is no rank to show yet. This keeps the node active, so that the rank can appear
// as soon as ranks have been introduced to the player.
bool UserProgressWidgetActivator::TryActivate() {
  if (_isActivated) return true;
  _isActivated = true;
  const auto createWidget = [this] {
    _onboardingSubscription.Dispose();
    CreateWidget(node(), Placement::MainScreen);
  };
  if (GetManager().Type() != UserProgressType::None)
    createWidget();
  else
    _onboardingSubscription =
        GetManager().OnboardingCompleted.Subscribe(base::CatchExceptions(WhileAlive(createWidget)));
  return true;
}

// Adds the rank to the widgets on the win screen. After a daily challenge, this is done for all types of
// ranks, otherwise only for Rank2.
void UserProgressWidgetProvider::AddWidgetsInternal(game::WinScreenWidgets& widgets) {
  const bool isDaily = Level().FirstLevelType() == base::GameType::DailyChallenge;
  const bool isShown = isDaily ? _type != UserProgressType::None : _type == UserProgressType::Rank2;
  if (isShown)
    widgets.push_back(std::make_shared<game::DefaultWinScreenWidgetWrapper>(UserProgressWidget::Layout()));
}

void UserProgressCelebration::Show() {
  _widget = CreateWidget(node(), Placement::WinScreenContent);
}

}  // namespace ranks
