// The "Me" window: a list of rows, each of which runs an action or opens a page, called a pane. On tablets,
// the pane is beside the list. On phones, it slides over the list.
#pragma once

#include <list>

#include "features/me/screens/me_pane_area.h"
#include "features/me/screens/me_window_groups_controller.h"
#include "ui/windows/window_controller.h"

namespace me {

class MeWindowController final : public ui::AbstractWindowController<MeWindowView>,
                                 public ui::IOpen<MeWindowSettings> {
 public:
  using Model = MeWindowElementModel;
  static constexpr std::string_view DefaultScreenId = "me";

  std::string ScreenId() const override;
  void Open(MeWindowSettings settings) override;
  bool OnBackKey() override;
  ui::ToastController* ToastInstance() { return View().ToastInstance(); }

  // Currently unused. Returns the row whose pane is open, or was open when the window was hidden.
  const Model* CurrentModel() const { return _paneArea->CurrentRow(); }

 protected:
  void OnInit() override;
  void OnSubscribe() override;
  void OnUnsubscribe() override;
  void OnShow(bool playAnimation, ui::Action onComplete) override;
  void OnHide(bool playAnimation, ui::Action onComplete) override;
  void OnOrientationChanged(ui::VardScreenOrientation orientation) override;
  void OnUnload() override;

 private:
  void AddModelsOfNewRows();
  void RemoveModelsOfMissingRows();
  void ForEachControl(void (MeWindowControl::*operation)());
  void ShowTabBar();
  void OnRequestUpdateLayout();
  void UpdateAfterRotation();
  void OnContentBackClick();  // only on phones

  MeWindowSettings _settings;
  MeWindowElementsSettings _elements;
  std::list<Model> _models;  // in the order they were created
  MeWindowGroupsController _groups;
  std::optional<MePaneArea> _paneArea;  // set by OnInit
  engine::RoutineHandle _rotationRoutine;
};

}  // namespace me
