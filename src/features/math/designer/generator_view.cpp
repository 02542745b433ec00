#include "features/math/designer/generator_view.h"

#include <cstdio>
#include <limits>

#include "base/number_text.h"
#include "base/runtime.h"

namespace math {

using game::MpGenParams;
using game::SymOptions;

namespace {
std::string InHexadecimal(std::int32_t seed) {
  std::array<char, 9> text;
  std::snprintf(text.data(), text.size(), "%X", static_cast<unsigned>(seed));
  return text.data();
}
}  // namespace

int NormalisedGridSize(std::string_view typed) {
  return std::clamp(base::ParseNumber<int>(typed).value_or(11) | 1, 5, 33);
}

void GeneratorView::WholeSlider::Describe(engine::Fields& fields) {
  fields("slider", Slider);
  fields("label", Label);
  fields("least", Least);
  fields("most", Most);
  fields("value", Value);
}

void GeneratorView::WholeSlider::Set(int value) {
  Value = std::clamp(value, Least, Most);
  Slider->SetValueSilently(static_cast<float>(Value - Least) / static_cast<float>(Most - Least));
  Label->SetText(std::to_string(Value));
}

void GeneratorView::Describe(engine::Fields& fields) {
  fields("code", _code);
  fields("size", _size);
  fields("seed", _seed);
  fields("info", _info);
  fields("randomSeed", _randomSeed);
  fields("seedLock", _seedLock);
  fields("symX", _symX);
  fields("symY", _symY);
  fields("mirror", _mirror);
  fields("emptiness", _emptiness);
  fields("maxNumber", _maxNumber);
  fields("maxLength", _maxLength);
}

void GeneratorView::Init() {
  Listen(_randomSeed->Clicked, [this] { OnClickRandomSeed(); });
  for (const auto& symmetry : {_symX, _symY, _mirror}) symmetry->Subscribe([this](bool) { NormaliseSize(); });
  for (WholeSlider* each : {&_emptiness, &_maxNumber, &_maxLength}) {
    each->Set(each->Value);
    Listen(each->Slider->Changed, [each](float share) {
      each->Set(each->Least + base::RoundToInt(share * static_cast<float>(each->Most - each->Least)));
    });
  }
}

std::optional<MpGenParams> GeneratorView::PrepareParams(bool isRandom) {
  if (isRandom && !_seedLock->State()) {
    OnClickRandomSeed();
  } else if (const auto typed = MpGenParams::Decode(_code->Text())) {
    Show(*typed);
  } else {
    base::LogError("GeneratorView", "[GEN_MP] Invalid code for generator '" + _code->Text() + "'");
    return std::nullopt;
  }
  const auto seed =
      static_cast<std::int32_t>(base::ParseExactNumber<std::uint32_t>(_seed->GetText(), 16).value_or(0));
  const auto byte = [](int value) { return static_cast<std::uint8_t>(value); };
  return MpGenParams{seed,
                     byte(NormaliseSize()),
                     MpGenParams::PackSymOptions(_symX->State(), _symY->State(), _optA, _mirror->State()),
                     byte(_emptiness.Value),
                     byte(_maxNumber.Value),
                     byte(_maxLength.Value)};
}

void GeneratorView::OnClickRandomSeed() {
  const auto seed = static_cast<std::int32_t>(base::Runtime::Current().random.Next());
  _seed->SetText(InHexadecimal(seed));
  _optA = seed & 1;
}

int GeneratorView::NormaliseSize() {
  const int size = NormalisedGridSize(_size->Text());
  _size->SetText(std::to_string(size));
  return size;
}

void GeneratorView::Show(const MpGenParams& params) {
  _code->SetText(params.Encode());
  _seed->SetText(InHexadecimal(params.seed));
  _size->SetText(std::to_string(params.size));
  _symX->SetStartValue(params.If(SymOptions::SymX));
  _symY->SetStartValue(params.If(SymOptions::SymY));
  _mirror->SetStartValue(params.If(SymOptions::SymOptB));
  _optA = params.If(SymOptions::SymOptA);
  _emptiness.Set(params.emptyPerc);
  _maxNumber.Set(params.maxValue);
  _maxLength.Set(params.maxLenght);
}

void GeneratorView::OnGenerate(const MpGenParams& params) {
  _info->SetText(_code->Text() + " + " + params.Encode());
  Show(params);
  if (CurrentCode() != _code->Text()) _history.push_back(_code->Text());
}

bool GeneratorView::StepBack() {
  if (_history.size() < 2) return false;
  _history.pop_back();
  _code->SetText(_history.back());
  return true;
}

std::optional<std::string> GeneratorView::CurrentCode() const {
  return _history.empty() ? std::nullopt : std::optional(_history.back());
}

}  // namespace math
