// Shows the time until the croco quest ends or until the next try. Needs a Countdown on the same node.
#pragma once

#include "base/enum_names.h"
#include "engine/scene/component.h"

namespace croco {

class CrocoQuestEvent;

enum class CountdownTarget { Finish, NextTry, NextChange };
constexpr auto NamesOf(CountdownTarget) {
  using enum CountdownTarget;
  return base::EnumNames<CountdownTarget>(
      {{Finish, "finish"}, {NextTry, "nextTry"}, {NextChange, "whatComesNext"}});
}

class CrocoQuestTimer final : public engine::Component {
 public:
  // Fields:
  //   to           "finish", "nextTry" or "whatComesNext"
  //   outlastsWin  if true, the countdown continues after the quest is won
  void Describe(engine::Fields& fields) override;
  void OnShow(CrocoQuestEvent& event);  // the quest must outlive this component
  void OnHide();                        // stops the countdown, but its text stays visible
  void ManualHide();
  base::Signal<> Hidden;

 private:
  void RestartCountdown(CrocoQuestEvent& event);
  std::uint32_t GetEndDate(CrocoQuestEvent& event) const;  // a Unix timestamp

  CountdownTarget _target = CountdownTarget::Finish;
  bool _continuesAfterWin = false;
  base::Scope _shownSubscriptions;
};

}  // namespace croco
