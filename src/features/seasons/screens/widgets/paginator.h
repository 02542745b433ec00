// The dots under the postcards, which are one button: taps walk on to the last page, and then back to the
// first.
#pragma once

#include "ui/controls/pagination.h"

namespace seasons {

class LiveOpsPaginator final : public engine::Component {
 public:
  void Describe(engine::Fields& fields) override;  // dots, button
  void OnCreate() override;

  void Configure(int count);  // hidden with fewer than two
  void Select(int index);
  base::Signal<bool> OnPaginatorClick;  // true: forward

 private:
  base::Ref<ui::Pagination> _dots;
  base::Ref<engine::Button> _button;
  int _count = 0;
  bool _isForwardMove = true;
};

}  // namespace seasons
