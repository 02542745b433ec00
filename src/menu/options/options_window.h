// The options window, a list of entries that open other pages, such as the settings.
#pragma once

#include "base/terms/window_ids.h"
#include "menu/options/game_options.h"
#include "ui/windows/view_content.h"
#include "ui/windows/window_controller.h"

namespace engine {
class ScrollView;
}
namespace ui {
class LocalizedText;
}

namespace menu {

class OptionsContent final : public ui::AbstractViewContent {
 public:
  // Fields: scroll, card
  //   option       one element for each entry, with its name and button
  //   preferences  the text of the privacy entry
  //   tickets, mathPuzzle, crossPromo  the nodes of entries that can be hidden
  void Describe(engine::Fields& fields) override;

  void Subscribe(const std::function<void(const GameOption&)>& openOption, const ui::Action& onDone);
  // Updates the entries, and disables those that have nothing to open.
  void Show(const GameOption::OptionsContext& context);
  void UpdatePrivacyButtons();
  void SetTicketsActive(bool isActive) { SetActive(_tickets, isActive); }
  void SetMathPuzzleActive(bool isActive) { SetActive(_mathPuzzle, isActive); }

 private:
  struct Entry {
    std::string Name;
    base::Ref<ui::VardButton> Button;
    void Describe(engine::Fields& fields);  // fields: name, button
  };
  void SetActive(const base::Ref<engine::Node>& entry, bool isActive);

  std::vector<Entry> _entries;
  base::Ref<engine::ScrollView> _scrollRect;
  base::Ref<ui::LocalizedText> _textPreferences;
  base::Ref<engine::Node> _tickets;
  base::Ref<engine::Node> _mathPuzzle;
  base::Ref<engine::Node> _crossPromo;
  std::vector<base::Ref<engine::Node>> _cards;
};

class OptionsWindowView final : public ui::ContentWindowView<OptionsContent> {};

class OptionsWindowController final : public ui::AbstractWindowController<OptionsWindowView>,
                                      public ui::IOpen<game::OptionsWindowModel> {
 public:
  std::string ScreenId() const override { return std::string(base::WindowsId::OptionsWindow); }
  void Open(game::OptionsWindowModel model) override;
  bool OnBackKey() override {
    OnDoneButton();
    return true;
  }

 protected:
  void OnSubscribe() override;
  void OnShow(bool playAnimation, ui::Action onComplete) override;

 private:
  GameOption::OptionsContext Context() const { return {Manager(), _model}; }
  void UpdateTicketsEntry(int unreadCount);
  void OnDoneButton();

  game::OptionsWindowModel _model;
};

}  // namespace menu
