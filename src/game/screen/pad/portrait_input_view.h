// The number pad for phones, and for tablets in portrait orientation. If there are more than nine digits,
// they are divided into pages.
#pragma once

#include "engine/controls/snap_pager.h"
#include "game/screen/pad/input_view_base.h"
#include "game/screen/pad/pad_column.h"
#include "ui/controls/pagination.h"

namespace game {

class PortraitInputView final : public InputViewBase {
 public:
  // Fields: column, page (template), pager, dots, gradients (visible at the edges while the page changes),
  // pageSize; plus those of the base class
  void Describe(engine::Fields& fields) override;
  void OnCreate() override;
  void OnFocus(bool hasFocus) override;

  void Initialize(InputModel& model) override;
  void Uninitialize() override;
  void UpdateNumbersLayoutController() override;
  bool HasSpaceForMessages() const override;  // also false if the dots for the pages need the space

  // Currently unused:
  int NumbersChunkSize() const { return _numbersChunkSize; }  // how many digits are on one page
  void SetNumbersChunkSize(int size);
  void PlaceNumbersCentral() { _column->SetCentral(true); }
  void PlaceNumbersBottom() { _column->SetCentral(false); }

 protected:
  void ArrangeNumbers(int digitCount) override;
  void SetInteractable(bool isInteractable) override { _pager->canSwipe = isInteractable; }
  NumberButton& MakeNumber(engine::Node& parent) override;

 private:
  void PreparePages(int digitCount);
  void DistributeNumbersToPages();
  bool DragPages(engine::Pointer& pointer);

  base::Ref<PadColumn> _column;
  engine::Template _pageTemplate;
  base::Ref<engine::SnapPager> _pager;
  base::Ref<ui::Pagination> _pagination;
  base::Ref<engine::Node> _gradients;
  int _numbersChunkSize = 9;
  std::vector<base::Ref<engine::Node>> _numberChunks;
  base::Subscription _pagesMoved;
};

}  // namespace game
