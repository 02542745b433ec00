// A tab of the gallery: the list of its awards, or in its place a block that says why there are none.
#pragma once

#include "features/awards/rules/gallery_rows.h"
#include "features/awards/screens/retry_row_view.h"
#include "ui/lists/recycling_list.h"

namespace awards {

class AwardsTab final : public engine::Component {
 public:
  struct Placement {
    AwardsTabType Type = AwardsTabType::None;
    bool IsInnerMode = false;  // on the island of a tablet
    float BottomPadding = 0;
  };

  // list (its rows: year, space, cups, medals), empty, retry, notice (around those two)
  void Describe(engine::Fields& fields) override;
  void OnCreate() override;
  void Configure(Placement placement);

  void OnShow();   // builds it, unless it is shown already
  void OnHide();   // gives its pictures back
  void Rebuild();  // if it is shown
  void ResetScroller() { _list->SetOffset(0); }

  float HeightLeft() const;  // of its content, from the upper edge of the view
  base::Signal<> Changed;    // it has moved or was rebuilt

 private:
  void ShowRows(std::vector<GalleryRow> items);
  void FillItem(engine::Node& row, int index) const;
  int CountInRow() const;

  base::Ref<ui::RecyclingList> _list;
  base::Ref<engine::Node> _notice;
  base::Ref<engine::Node> _empty;
  base::Ref<RetryRowView> _retry;
  Placement _placement;
  std::vector<GalleryRow> _items;
  bool _isShown = false;
};

}  // namespace awards
