#include "game/screen/bar/in_game_bar_controller.h"

namespace game {

InGameBarController::~InGameBarController() {
  ReleaseView();
}

void InGameBarController::SetView(InGameBarView& view) {
  if (_view == &view) return;
  ReleaseView();
  _view = &view;
  view.Initialize(_model);
  view.SetEscapeAction([this] { OnPauseButtonClick(); });
  ViewChanged.Invoke();
}

void InGameBarController::ReleaseView() {
  if (!_view) return;
  _view->SetEscapeAction(nullptr);
  _view->Uninitialize();
}

void InGameBarController::OnPauseButtonClick() const {
  if (_onPauseClick) _onPauseClick();
}

void InGameBarController::OnEsc() const {
  if (_view) _view->OnEsc();
}

void InGameBarController::UpdateTargetScore(bool active, std::string_view title,
                                            std::string_view targetScore) {
  if (_view) _view->UpdateTargetScore(active, title, targetScore);
}

}  // namespace game
