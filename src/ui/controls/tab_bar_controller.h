// The row of tabs at the lower edge of the main screens. A screen says which there are and which is active,
// shows the bar, and lays itself out above it.
//
//   _tabs->SetButtons({Main, DailyChallenge, Statistic}, Main);
//   _tabs->Show();
//   content.bottom = _tabs->GetPreferredHeight();
//   _tabs->Subscribe([this](TabBarButtonType tab) { Go(tab); }, [] { PlaySound(base::SoundType::Button); });
//
// On phones the tabs share the width, on tablets they stand in the middle with even gaps.
#pragma once

#include "engine/scene/layout.h"
#include "ui/controls/tab_bar_button.h"

namespace ui {

class TabBarController : public engine::Component {
 public:
  // content (the bar itself), buttons (where they stand), phone and tablet (the templates of a button), tab
  // (an element for each type: type, icon, key), heightPhones, heightTablets, tabletOffsets
  void Describe(engine::Fields& fields) override;
  void OnRectChanged() override { UpdateLayout(); }

  // With as many tabs as before, the old ones stay and only the active one changes.
  virtual void SetButtons(const std::vector<TabBarButtonType>& buttons, TabBarButtonType activeButton);
  void ClearButtons();
  // A tab that leads nowhere is pale and takes no taps. For the buttons that are there.
  void SetAvailable(TabBarButtonType type, bool isAvailable);
  float GetPreferredHeight() const;

  // `onClick` also hears of taps on the active tab, which make no sound.
  virtual void Subscribe(std::function<void(TabBarButtonType)> onClick, std::function<void()> onPlaySound);
  virtual void Unsubscribe();
  virtual void Show();
  virtual void Hide();
  virtual void OnButtonClick(TabBarButtonType type);

 private:
  struct Tab {
    TabBarButtonType type = TabBarButtonType::Empty;
    std::string icon;
    std::string key;
    void Describe(engine::Fields& fields);
  };
  void CreateButtons(const std::vector<TabBarButtonType>& buttons, TabBarButtonType activeButton);
  TabBarButton* Find(TabBarButtonType type) const;
  void UpdateLayout();
  void PlaceOnPhone(float width);
  void PlaceOnTablet(float width);
  void EqualiseFonts();

  base::Ref<engine::Node> _contentParent;
  base::Ref<engine::Node> _buttonsParent;
  engine::Template _buttonBlueprintPhone;
  engine::Template _buttonBlueprintTablet;
  std::vector<Tab> _tabs;
  float _heightPhones = 56;
  float _heightTablets = 50;
  float _tabletOffsetsMultiplier = 1.06f;  // how much wider the outer margins are than the gaps

  std::vector<base::Ref<TabBarButton>> _buttons;
  base::Ref<TabBarButton> _actualButton;
  std::function<void(TabBarButtonType)> _onClick;
  std::function<void()> _onPlaySound;
  base::Subscription _onLanguage;
  bool _isSubscribed = false;
};

}  // namespace ui
