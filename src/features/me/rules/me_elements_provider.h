// Creates the rows of the "Me" tab in the order of MeSettings::Resources. Adds space between groups, and
// separator lines between the rows of a group.
#pragma once

#include <optional>
#include <vector>

#include "engine/scene/fields.h"
#include "features/me/me_panes.h"
#include "features/me/rules/me_window_element.h"

namespace me {

struct MeElementsTemplates {
  engine::Template Button, BigButton, Space, Divider, NewMessageButton, AvatarsButton,
      PrivacyPreferencesButton;
  void Describe(engine::Fields& fields);
};

struct MeTabResources {
  std::string Image;
  std::string SpriteColor;  // theme key, like SpriteBackColor
  std::string SpriteBackColor;
  void Describe(engine::Fields& fields);  // Fields: image, color, backColor
};

// Settings from assets/config/me.xml.
struct MeSettings {
  static constexpr std::string_view RecordName = "MeSettings";
  engine::Template TabBarTemplate;
  engine::Template ToastTemplate;
  MeElementsTemplates Templates;
  std::vector<std::pair<MeWindowElementType, MeTabResources>> Resources;  // determines the order of the rows
  // Fields: tabBar, toast, rows, entry
  void Describe(engine::Fields& fields);
};

// A row that opens a pane or runs an action. If it has neither, it is disabled.
struct MeElement {
  MeWindowElementType Type = MeWindowElementType::EmptySpace;
  std::string_view LocalizationKeyTitle;
  std::string_view StatisticsAction;  // name in analytics
  int GroupId = 0;
  bool IsBig = false;
  bool NeedContentHeaderSeparator = true;
  std::optional<MeWindowElementContentPaddingSettings> ContentPadding;
  MePane Pane;  // IsAvailable also applies to rows without a pane
  std::function<void()> OnDefaultAction;
};

struct MeWindowElementSettings : MeWindowElementSettingsBase {
  MeWindowElementType Type = MeWindowElementType::EmptySpace;
  bool IsBig = false;
  std::function<std::any(ui::ToastController*)> GetPaneData;  // see MePane::GetData; may be empty
  bool HasGroup() const { return GroupId != 0; }
};

class MeElementsProvider {
 public:
  using Row = std::shared_ptr<MeWindowElementSettings>;

  explicit MeElementsProvider(const MeSettings& settings) : _settings(settings) {}

  void CreateElements(std::vector<MeElement> elements, bool isTablet);
  void UpdateToast(ui::ToastController* toast);  // creates new data for all panes, which may show the toast

  const std::vector<Row>& SettingsList() const { return _rows; }
  const Row& DefaultElement() const { return _defaultElement; }  // the first row with a pane, or null

 private:
  void AddRow(const MeElement& element, const MeWindowElementSettings* rowAbove);
  Row GetSettings(const MeElement& element) const;
  const engine::Template& GetControlTemplate(const MeElement& element) const;
  float GetSpaceAbove(const MeWindowElementSettings& row, const MeWindowElementSettings* rowAbove) const;
  // Adds a space or a line. It is hidden whenever `isAvailable` returns false.
  void AddSeparator(MeWindowElementType type, float height,
                    std::function<bool(const MeWindowElementModel&)> isAvailable);
  // Returns the index of `type` in MeSettings::Resources.
  std::optional<std::size_t> GetRank(MeWindowElementType type) const;

  const MeSettings& _settings;
  bool _isTablet = false;
  std::vector<Row> _rows;  // including spaces and lines
  Row _defaultElement;
};

}  // namespace me
