// Makes any text as a layout, with all components of the engine and of ui, and shows it for a frame.
#include "fuzz/fuzzed_screen.h"

extern "C" int LLVMFuzzerTestOneInput(const std::uint8_t* data, std::size_t size) {
  FuzzedScreen& screen = FuzzedScreen::Get();
  engine::Guard("fuzz", [&] {
    engine::CreateLayoutFromText(screen.engine, base::AsText({data, size}), "fuzzed", &screen.canvas);
  });
  screen.ShowAndClear();
  return 0;
}
