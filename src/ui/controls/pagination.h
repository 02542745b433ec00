// A row of dots, one for each page; the dot of the present page is on, and a tap on another asks for that
// page.
//
//   _dots->Initialize(pages, 0);
//   Listen(_dots->IndexChangedByClick, [this](int page) { _pager->GoToPage(page); });
#pragma once

#include <deque>
#include <vector>

#include "engine/controls/button.h"
#include "engine/scene/layout.h"

namespace ui {

class Pagination final : public engine::Component {
 public:
  void Describe(engine::Fields& fields) override;  // dot (a template with a Toggle), group

  // Hidden with fewer than two pages. With as many as before, the chosen page stays.
  void Initialize(int pagesCount, int initialPage);
  int Index() const { return _index; }
  void SetIndex(int index);
  base::Signal<int> IndexChangedByClick;  // also when code has set another page

 private:
  struct Dot {
    base::Ref<engine::Toggle> toggle;
    base::Subscription onChanged;
  };
  void AddDot();
  void RemoveLastDot();

  engine::Template _circleBlueprint;
  base::Ref<engine::ToggleGroup> _toggleGroup;
  std::vector<Dot> _circles;
  std::deque<base::Ref<engine::Toggle>> _circlesPool;  // hidden, to be used again
  int _index = 0;
};

}  // namespace ui
