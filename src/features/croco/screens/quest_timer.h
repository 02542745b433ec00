// Runs the Countdown of its node for a quest, and hides the node when there is nothing left to count.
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
  void Describe(engine::Fields& fields) override;  // to, outlastsWin (it goes on for a quest that is won)
  void OnShow(CrocoQuestEvent& event);             // which must outlive it
  void OnHide();                                   // the text stays
  void ManualHide();
  base::Signal<> Hidden;

 private:
  void Arm(CrocoQuestEvent& event);

  CountsTo _countsTo = CountsTo::Finish;
  bool _outlastsWin = false;
  base::Scope _shown;
};

}  // namespace croco
