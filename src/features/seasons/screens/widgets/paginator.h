// The page dots below the postcards. Each tap shows the next card until the last one is reached. Further taps
// go back, one card at a time.
#pragma once

#include "engine/controls/button.h"
#include "ui/controls/pagination.h"

namespace seasons {

class LiveOpsPaginator final : public engine::Component {
 public:
  void Describe(engine::Fields& fields) override;  // Fields: dots, button
  void OnCreate() override;

  void Configure(int count);  // hidden if there are fewer than two pages
  void Select(int index);
  base::Signal<bool> OnPaginatorClick;  // true: forward

 private:
  base::Ref<ui::Pagination> _dots;
  base::Ref<engine::Button> _button;
  int _count = 0;
  bool _isForwardMove = true;
};

}  // namespace seasons
