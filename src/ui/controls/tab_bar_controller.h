// The tab bar at the bottom of the main screens. Each screen chooses its tabs and leaves space for the bar.
//
//   _tabs->SetButtons({Main, DailyChallenge, Statistic}, Main);
//   _tabs->Show();
//   content.bottom = _tabs->GetPreferredHeight();
//   _tabs->Subscribe([this](TabBarButtonType tab) { Go(tab); }, [] { PlaySound(base::SoundType::Button); });
//
// On phones, the tabs fill the whole width. On tablets, they are centred with equal gaps.
#pragma once

#include "engine/scene/layout.h"
#include "ui/controls/tab_bar_button.h"

namespace ui {

class TabBarController final : public engine::Component {
 public:
  // Fields:
  //   content: the bar itself
  //   buttons: the parent of the buttons
  //   phone, tablet: templates for a button
  //   tab: a list of tabs, each with a type, an icon and a localization key
  //   heightPhones, heightTablets, tabletOffsets
  void Describe(engine::Fields& fields) override;
  void OnRectChanged() override { UpdateLayout(); }

  // If the number of tabs stays the same, `buttons` is ignored, and only the active tab changes.
  void SetButtons(const std::vector<TabBarButtonType>& buttons, TabBarButtonType activeButton);
  void ClearButtons();
  // Enables or disables a tab, for example because its window isn't available.
  void SetAvailable(TabBarButtonType type, bool isAvailable);
  float GetPreferredHeight() const;

  // `onClick` is also called for taps on the active tab, but `onPlaySound` isn't.
  void Subscribe(std::function<void(TabBarButtonType)> onClick, std::function<void()> onPlaySound);
  void Unsubscribe();
  void Show();
  void Hide();
  void OnButtonClick(TabBarButtonType type);

 private:
  struct Tab {
    TabBarButtonType type = TabBarButtonType::Empty;
    std::string icon;
    std::string key;
    void Describe(engine::Fields& fields);
  };
  void CreateButtons(const std::vector<TabBarButtonType>& buttons, TabBarButtonType activeButton);
  TabBarButton* FindButton(TabBarButtonType type) const;
  void UpdateLayout();
  void LayOutOnPhone(float barWidth);
  void LayOutOnTablet(float barWidth);
  void EqualiseFontSizes();

  base::Ref<engine::Node> _contentParent;
  base::Ref<engine::Node> _buttonsParent;
  engine::Template _buttonBlueprintPhone;
  engine::Template _buttonBlueprintTablet;
  std::vector<Tab> _tabs;
  float _heightPhones = 56;
  float _heightTablets = 50;
  float _tabletOffsetsMultiplier = 1.06f;  // the outer margins, relative to the gaps between tabs

  std::vector<base::Ref<TabBarButton>> _buttons;
  base::Ref<TabBarButton> _actualButton;
  std::function<void(TabBarButtonType)> _onClick;
  std::function<void()> _onPlaySound;
  base::Subscription _languageSubscription;
  bool _isSubscribed = false;
};

}  // namespace ui
