// The page dots below the postcards, which also work as a button. Each tap shows the next card. Once the last
// card has been reached, further taps go back card by card to the first one.
#pragma once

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
