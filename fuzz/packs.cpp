// Mounts any bytes as a pack, lets it bring all that it has, and makes its layouts, pictures and sounds.
#include "fuzz/fuzzed_screen.h"
#include "ui/packs/pack.h"

extern "C" int LLVMFuzzerTestOneInput(const std::uint8_t* data, std::size_t size) {
  FuzzedScreen& screen = FuzzedScreen::Get();
  const auto pack = ui::Pack::Mount(screen.engine, "fuzzed", base::Bytes(data, data + size));
  if (!pack) return 0;
  pack->BringTexts("fuzzed");
  pack->BringColours();
  pack->BringSounds();
  pack->Windows();
  engine::Assets& assets = screen.engine.GetAssets();
  if (const std::string name = pack->FirstOf("Picture"); !name.empty())
    assets.Find<engine::Picture>(pack->NameOf(name));
  if (const std::string name = pack->FirstOf("Sound"); !name.empty())
    assets.Find<engine::Sound>(pack->NameOf(name));
  for (const std::string& name : pack->Names())
    if (name.starts_with("layouts/")) engine::Guard("fuzz", [&] { pack->Layout(name).Make(screen.canvas); });
  screen.ShowAndClear();
  return 0;
}
