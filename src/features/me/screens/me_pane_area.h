// The area of the "Me" window that shows the pane of one row. On tablets, it is beside the list of rows. On
// phones, it slides over the list.
#pragma once

#include "features/me/screens/me_window_view.h"

namespace me {

class MePaneArea {
 public:
  using Row = MeWindowElementModel;

  MePaneArea(const ui::IWindowController& window, MeWindowView& view) : _window(window), _view(view) {}

  // The row whose pane is open, or was open when the window was hidden. Null if there is none.
  const Row* CurrentRow() const { return _row; }
  AbstractWindowContent* Pane() const { return _row ? _row->SpawnedContent.Get() : nullptr; }

  void Open(Row& row);  // on phones, does nothing while a pane is open
  void CloseOnPhone();
  void Hide();  // without an animation
  // Call this each time the window is shown. Reopens the pane that was open when the window was hidden,
  // provided that it belongs to `defaultRow` or that `reopensAnyRow` is true. Otherwise, tablets show the
  // pane of `defaultRow`.
  void Restore(Row* defaultRow, bool reopensAnyRow);
  void Forget(const Row& removedRow);

  // The pane only accepts input while the window does.
  void Subscribe();
  void Unsubscribe();
  void ConfigureLayout();

 private:
  void ReplaceOnTablet(Row& row);
  void OpenOnTablet(Row& row);
  void OpenOnPhone(Row& row);
  void SetCurrentRow(Row& row);
  void ShowHeader();

  const ui::IWindowController& _window;
  MeWindowView& _view;
  Row* _row = nullptr;
  Row* _nextRow = nullptr;  // on tablets, the row to open after the current pane has closed
  bool _isSubscribed = false;
};

}  // namespace me
