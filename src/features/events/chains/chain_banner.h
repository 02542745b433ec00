// Menu banner for events with a series of levels (see chain_event.h). It shows the remaining time and opens
// the event when tapped.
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
  // Fields:
  //   button         the button that opens the event; by default, the one on this node
  //   timer          the countdown
  //   units          prefix of the localization keys for days, hours, minutes and seconds
  //   bannerType     banner type sent to analytics
  //   label          optional text
  //   keyWhenWon     the label's localization key after the player has won the last level
  //   fadesWhenLate  whether the banner still fades out if the event ended over two days ago
  void Describe(engine::Fields& fields) override;
  void Show(Action onDone) override;
  void Hide(Action onDone) override;

 private:
  void OnConfigure() override;
  void OnSubscribe() override;
  void OnUnsubscribe() override { _clickSubscription.Clear(); }

  base::Ref<ui::VardButton> _button;
  base::Ref<ui::Countdown> _timer;
  std::string _timeUnitsPrefix = "common_timer_";
  std::string _bannerType;
  base::Ref<ui::LocalizedText> _label;
  std::string _keyWhenWon;
  bool _fadesWhenLate = true;
  base::Scope _clickSubscription;
};

}  // namespace events
