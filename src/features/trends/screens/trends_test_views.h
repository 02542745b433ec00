// Input fields for the trends debug window. Each one shows a value between a minus and a plus button.
#pragma once

#include <limits>

#include "features/trends/rules/date_provider.h"
#include "ui/controls/vard_button.h"
#include "ui/texts/localized_text.h"

namespace trends {

class TrendsTestValueViewBase : public engine::Component {
 public:
  void Describe(engine::Fields& fields) override;  // Fields: decrease, increase, text
  void OnCreate() override;
  void OnEnable() override { UpdateView(); }

 protected:
  virtual void DecreaseValue() = 0;
  virtual void IncreaseValue() = 0;
  virtual std::string Text() const = 0;

 private:
  void UpdateView() { _text->SetText(Text()); }

  base::Ref<ui::VardButton> _decreaseButton;
  base::Ref<ui::VardButton> _increaseButton;
  base::Ref<ui::LocalizedText> _text;
};

// A control for selecting a date, no later than today. If the service container has a TestDateProvider,
// changes the date of the whole game.
class TrendsTestDateView final : public TrendsTestValueViewBase {
 public:
  void OnCreate() override;
  TestDateProvider& Dates() const { return *_dates; }

 private:
  void DecreaseValue() override { Dates().SetTodayDate(Dates().Yesterday()); }
  void IncreaseValue() override;
  std::string Text() const override { return Dates().Today().ToString("dd.MM.yyyy"); }

  TestDateProvider _ownDates;
  TestDateProvider* _dates = &_ownDates;
};

// A number that can't be negative: a score, a number of mistakes or a time.
class TrendsTestIntValue final : public TrendsTestValueViewBase {
 public:
  // Fields, in addition to those of the base class:
  //   step: how much each tap adds or subtracts
  //   most: the largest value
  //   time: whether the value is shown as minutes and seconds
  void Describe(engine::Fields& fields) override;
  int Value() const { return _value; }
  void SetValue(int value);

 private:
  void DecreaseValue() override { SetValue(_value - _step); }
  void IncreaseValue() override { SetValue(_value + _step); }
  std::string Text() const override;

  int _value = 0;
  int _step = 1;
  int _maximum = std::numeric_limits<int>::max();
  bool _showsTime = false;
};

}  // namespace trends
