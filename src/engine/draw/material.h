// A shader with named values. If several graphics share a material, changing it affects all of them. Call
// Copy to create an independent one.
//
//   auto digits = std::make_shared<Material>(Material::Shader::Text);
//   digits->Set("weight", 0.12f);
#pragma once

#include <array>
#include <cstdint>
#include <map>
#include <memory>
#include <string>
#include <string_view>

#include "base/colour.h"
#include "base/enum_names.h"
#include "base/ref.h"

namespace engine {

using base::Colour;

class Material : public base::Tracked {
 public:
  // The values that each shader reads:
  //   Picture   none
  //   Text      "weight" (makes the strokes bolder; 0 leaves them as they are), "_FaceColor" (multiplies the
  //             text's colour)
  //   Gradient  "_ColorGradient1" and "_ColorGradient2" with "angle" (degrees; 0 is from top to bottom), or
  //             "_ColorTop", "_ColorMiddle", "_ColorBottom"
  //   Grey      "amount" (from 0 to 1; 1 if it isn't set), then "white" (from 0 to 1; mixes in white); the
  //             graphic's colour tints the grey picture
  //   Overlay   "_Color1" (multiplies the picture's colours), then "_Color2" (is blended in as an overlay);
  //             their alpha is the strength of the effect
  //   Additive  none; adds the colours to those below
  enum class Shader { Picture, Text, Gradient, Grey, Overlay, Additive };
  explicit Material(Shader shader) : _shader(shader) {}
  std::shared_ptr<Material> Copy() const { return std::make_shared<Material>(*this); }

  Shader GetShader() const { return _shader; }
  bool Has(std::string_view name) const { return _numbers.contains(name) || _colours.contains(name); }
  float Get(std::string_view name, float fallback = 0) const;
  void Set(std::string_view name, float value);
  Colour GetColour(std::string_view name, Colour fallback = Colour::White()) const;
  void SetColour(std::string_view name, Colour colour);
  std::uint32_t Version() const { return _version; }  // changes whenever a value changes

 private:
  Shader _shader;
  std::map<std::string, float, std::less<>> _numbers;
  std::map<std::string, Colour, std::less<>> _colours;
  std::uint32_t _version = 1;
};

constexpr auto NamesOf(Material::Shader) {
  using Shader = Material::Shader;
  return base::EnumNames<Material::Shader>({{Shader::Picture, "picture"},
                                            {Shader::Text, "text"},
                                            {Shader::Gradient, "gradient"},
                                            {Shader::Grey, "grey"},
                                            {Shader::Overlay, "overlay"},
                                            {Shader::Additive, "additive"}});
}

}  // namespace engine
