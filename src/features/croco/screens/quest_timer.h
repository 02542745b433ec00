// Makes the Countdown on the same node count down to the end of the croco quest or to the next try, and hides
// it when the time is over.
#pragma once

#include "base/enum_names.h"
#include "engine/scene/component.h"

namespace croco {

class CrocoQuestEvent;

enum class CountsTo { Finish, NextTry, WhatComesNext };
constexpr auto NamesOf(CountsTo) {
  using enum CountsTo;
  return base::EnumNames<CountsTo>(
      {{Finish, "finish"}, {NextTry, "nextTry"}, {WhatComesNext, "whatComesNext"}});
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
  void Arm(CrocoQuestEvent& event);

  CountsTo _countsTo = CountsTo::Finish;
  bool _outlastsWin = false;
  base::Scope _shown;
};

}  // namespace croco
