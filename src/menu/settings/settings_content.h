// The list of the player's settings. Each change is stored at once. The list is part of the settings window
// and of the screen "Me".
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
  // Fields: row (a template), root (the parent of the rows), scroll
  void Describe(engine::Fields& fields) override;

  void CreateItems();  // called once
  void SetSettings(SettingsWindowModel model);
  void Show();
  // For the settings window. The screen "Me" has no such buttons.
  void Subscribe(const ui::Action& back, const ui::Action& done);
  void OnSubscribe() override;
  void OnUnsubscribe() override;

 private:
  using Item = base::SettingsItemType;

  SettingsViewItem* Find(Item type) const;  // null if this player doesn't have the setting
  void ArrangeGroups();
  void Change(Item type, bool value);
  void ApplyMistakesLimit(bool value);
  void ApplySettings(Item type, bool value) const;
  // Changes a setting that depends on another one, together with the settings that depend on it. This also
  // works if the setting has no row.
  void SwitchTo(Item type, bool value);
  void ApplyAutoComplete(bool value);

  engine::Template _rowBlueprint;
  base::Ref<engine::Node> _root;
  base::Ref<engine::ScrollView> _scrollRect;
  std::vector<base::Ref<SettingsViewItem>> _items;  // in the order of the list
  SettingsWindowModel _model;
};

}  // namespace menu
