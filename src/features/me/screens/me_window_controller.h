// The "Me" window: a list of rows, each of which runs an action or opens a page, called a pane. On tablets,
// the pane is beside the list. On phones, it slides over the list.
#pragma once

#include <list>

#include "features/me/screens/me_window_groups_controller.h"
#include "features/me/screens/me_window_view.h"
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
  // The row whose pane is open, or was open when the window was hidden.
  const Model* CurrentModel() const { return _current; }

 protected:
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

  AbstractWindowContent* ContentOfCurrentRow() const;
  void TryShowContent(Model& model);
  void ReplacePaneOnTablet(Model& model);
  void ClosePaneThenOpenNextOnTablet();
  void OpenPaneOnTablet(Model& model);
  void OpenPaneOnPhone(Model& model);
  void SetCurrent(Model& model);
  bool CanReopenCurrentPane() const;
  void RestoreContent();
  void ShowCurrentContentInstantly();
  void ShowHeader(const Model& model);
  void SubscribeContent();
  void UnsubscribeContent();
  void OnContentBackClick();

  MeWindowSettings _settings;
  MeWindowElementsSettings _elements;
  std::list<Model> _models;  // in the order they were created
  MeWindowGroupsController _groups;
  Model* _current = nullptr;
  Model* _rowToOpenNext = nullptr;  // on tablets, the row to open after the current pane has closed
  bool _isContentSubscribed = false;
  engine::RoutineHandle _rotationRoutine;
};

}  // namespace me
