#include "features/ranks/screens/user_progress_widget.h"

#include "core/services/project_context.h"

namespace ranks {

using Placement = UserProgressWidgetPlacement;

void UserProgressWidget::ViewData::Describe(engine::Fields& fields) {
  fields("placement", Placement);
  fields("type", Type);
  fields("layout", Layout);
}

void UserProgressWidget::Describe(engine::Fields& fields) {
  SettingsDrivenWidget::Describe(fields);
  fields("view", _views);
}

UserProgressWidget& UserProgressWidget::Create(engine::Node& parent, UserProgressManager& manager,
                                               Placement placement) {
  auto& widget = Layout().Make<UserProgressWidget>(parent);
  widget.node().SetAnchors({{0, 0}, {1, 1}});
  widget.node().SetSizeDelta({0, 0});
  widget.Init(manager, placement);
  return widget;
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
  const auto updateView = [this] { UpdateView(/*withAnimation*/ false); };
  updateView();
  Listen(manager.ChangedByDebugMenu, updateView);
  OnShow.Invoke();
}

void UserProgressWidget::Init() {
  if (!_manager) Init(core::ProjectContext::Get<UserProgressManager>(), Placement::WinScreenWidget);
}

void UserProgressWidget::UpdateView(bool withAnimation) {
  if (!_view) return;
  const bool isOnWinScreen = _placement != Placement::MainScreen;
  UserProgressWidgetData data = _manager->GetWidgetData();
  data.StartupDelay = _placement == Placement::WinScreenContent ? 1.5f : 1.0f;
  _view->Init(std::move(data), withAnimation || isOnWinScreen);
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

}  // namespace ranks
