// The banner of any chain: the time that is left, and a tap for its event.
//
//   <use layout="layouts/menu/banner_tile" name="banner_book">
//     <ChainBanner timer="#timer" units="um_book_timer_"/>
//   </use>
#pragma once

#include "features/events/chains/chain_event.h"
#include "features/events/screens/event_banner.h"

namespace ui {
class Countdown;
class LocalizedText;
class VardButton;
}  // namespace ui

namespace events {

class ChainBanner final : public EventBanner<ChainEvent> {
 public:
  // button (none: that on its node), timer, units (the prefix of their keys), bannerType (for analytics),
  // label and keyWhenWon (what it says when there is nothing left to play), fadesWhenLate (false: it goes at
  // once when its event has been over for two days)
  void Describe(engine::Fields& fields) override;
  void Show(Action onDone) override;
  void Hide(Action onDone) override;

 private:
  void OnConfigure() override;
  void OnSubscribe() override;
  void OnUnsubscribe() override { _tap.Clear(); }

  base::Ref<ui::VardButton> _button;
  base::Ref<ui::Countdown> _timer;
  std::string _units = "common_timer_";
  std::string _bannerType;
  base::Ref<ui::LocalizedText> _label;
  std::string _keyWhenWon;
  bool _fadesWhenLate = true;
  base::Scope _tap;
};

}  // namespace events
