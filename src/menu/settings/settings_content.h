// The list of the player's settings, which are saved immediately after each change.
#pragma once

#include "menu/features.h"
#include "menu/settings/settings_view_item.h"
#include "ui/windows/view_content.h"

namespace engine {
class ScrollView;
}

namespace menu {

class SettingsContent final : public ui::AbstractViewContent {
 public:
  // Fields: row (a template), root (the parent of the rows), scroll
  void Describe(engine::Fields& fields) override;

  void CreateItems();  // call this once
  void SetSettings(SettingsWindowModel model);
  void Show();
  void OnSubscribe() override;
  void OnUnsubscribe() override;

 private:
  using Item = base::SettingsItemType;

  SettingsViewItem* FindItem(Item type) const;  // null if this player doesn't have the setting
  void GroupRowsIntoCards();
  void ChangeSetting(Item type, bool value);
  void ApplyMistakesLimit(bool isLimited);
  void ApplySettings(Item type, bool value) const;
  // Changes a setting because another one was changed. Also updates the settings that depend on it.
  void SetDependentSetting(Item type, bool value);
  // Autocomplete requires mistake checking, so turn it on or off together with that setting.
  void UpdateAutocompleteForMistakeCheck(bool areMistakesChecked);

  engine::Template _rowBlueprint;
  base::Ref<engine::Node> _root;
  base::Ref<engine::ScrollView> _scrollRect;
  std::vector<base::Ref<SettingsViewItem>> _items;  // in the order of the list
  SettingsWindowModel _model;
};

}  // namespace menu
