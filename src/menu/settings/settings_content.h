// The list of the player's switches. Every change is stored at once. The settings' window shows it, and so
// does the screen "Me".
#pragma once

#include "menu/features.h"
#include "menu/settings/settings_view_item.h"
#include "ui/views/view_content.h"

namespace engine {
class ScrollView;
}

namespace menu {

class SettingsContent final : public ui::AbstractViewContent {
 public:
  void Describe(engine::Fields& fields) override;  // row (a template), root (where rows stand), scroll

  void CreateItems();  // once
  void SetSettings(SettingsWindowModel model);
  void Show();
  // For a window. The pane of another one has no such buttons.
  void Subscribe(const ui::Action& back, const ui::Action& done);
  void OnSubscribe() override;
  void OnUnsubscribe() override;

 private:
  using Item = base::SettingsItemType;

  SettingsViewItem* Find(Item type) const;  // none: this player has no such switch
  void ArrangeGroups();
  void Change(Item type, bool value);
  void ApplyMistakesLimit(bool value);
  void ApplySettings(Item type, bool value) const;
  // A switch that follows another one, with whatever follows it; without a row only the setting does.
  void SwitchTo(Item type, bool value);
  void ApplyAutoComplete(bool value);

  engine::Template _rowBlueprint;
  base::Ref<engine::Node> _root;
  base::Ref<engine::ScrollView> _scrollRect;
  std::vector<base::Ref<SettingsViewItem>> _items;  // in the order of the list
  SettingsWindowModel _model;
};

}  // namespace menu
