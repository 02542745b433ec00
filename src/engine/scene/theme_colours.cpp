#include "engine/scene/theme_colours.h"

#include "engine/engine.h"
#include "engine/scene/component.h"
#include "engine/scene/fields.h"
#include "engine/scene/layout.h"
#include "engine/scene/scenes.h"

namespace engine {

namespace {
// Sets the colour fields whose paths are in the list, and leaves all other fields unchanged.
class ThemeColourAssigner final : public Fields {
 public:
  ThemeColourAssigner(const IColourSource& source, const std::vector<ThemeColour>& colours)
      : _source(source), _colours(colours) {}

 private:
  void Visit(std::string_view name, base::Colour& value) override {
    const auto pathScope = EnterField(name);
    for (const ThemeColour& themeColour : _colours)
      if (themeColour.field == _path)
        if (const auto colour = _source.FindColour(themeColour.theme, themeColour.key)) value = *colour;
  }
  void VisitRecord(std::string_view name, void (*describe)(void*, Fields&), void* record) override {
    const auto pathScope = EnterField(name);
    describe(record, *this);
  }
  void VisitList(std::string_view name, ListField& list) override {
    for (std::size_t i = 0; i < list.Count(); ++i) {
      const auto pathScope = EnterField(std::string(name) + "[" + std::to_string(i) + "]");
      list.DescribeItem(i, *this);
    }
  }
  void Visit(std::string_view, bool&) override {}
  void Visit(std::string_view, int&) override {}
  void Visit(std::string_view, float&) override {}
  void Visit(std::string_view, std::string&) override {}
  void Visit(std::string_view, base::Vec2&) override {}
  void Visit(std::string_view, base::Insets&) override {}
  void Visit(std::string_view, base::Curve&) override {}
  void Visit(std::string_view, Template&) override {}
  void Visit(std::string_view, base::Ref<Node>&) override {}
  void Visit(std::string_view, EnumField&) override {}
  Component* VisitComponent(std::string_view, Component* value, bool (*)(Component&)) override {
    return value;
  }

  // Restores the previous path when the scope ends.
  struct PathScope {
    ~PathScope() { path.resize(length); }
    std::string& path;
    std::size_t length;
  };
  PathScope EnterField(std::string_view name) {
    const std::size_t length = _path.size();
    if (length > 0) _path += '/';
    _path += name;
    return {_path, length};
  }

  const IColourSource& _source;
  const std::vector<ThemeColour>& _colours;
  std::string _path;
};

using Components = std::vector<base::Ref<Component>>;

void AddComponentsWithThemeColours(Node& root, Components& components) {
  for (Component* component : root.GetAllInChildren<Component>())
    if (component->GetThemeColours()) components.emplace_back(component);
}

void ApplyThemeColours(const Components& components, const IColourSource& source) {
  for (const base::Ref<Component>& component : components) {
    if (!component) continue;
    ThemeColourAssigner assigner(source, *component->GetThemeColours());
    component->Describe(assigner);
    RunSafely(*component, "OnColoursChanged", [&] { component->OnColoursChanged(); });
  }
}
}  // namespace

ThemeColour ParseThemeColour(std::string_view text) {
  text.remove_prefix(1);
  const std::size_t colon = text.find(':');
  if (colon == std::string_view::npos) return {"", "", std::string(text)};
  return {"", std::string(text.substr(0, colon)), std::string(text.substr(colon + 1))};
}

std::optional<base::Colour> FindThemeColour(const Engine& engine, const ThemeColour& colour) {
  const IColourSource* source = engine.Colours();
  return source ? source->FindColour(colour.theme, colour.key) : base::Colour::White();
}

void ApplyThemeColours(Engine& engine) {
  Components components;
  engine.GetScenes().ForEachRoot([&](Node& root) { AddComponentsWithThemeColours(root, components); });
  ApplyThemeColours(components, *engine.Colours());
}

void ApplyThemeColours(Node& root, const IColourSource& source) {
  Components components;
  AddComponentsWithThemeColours(root, components);
  ApplyThemeColours(components, source);
}

}  // namespace engine
