// Passes each reader its own seeds, without libFuzzer. Fails if a reader rejects a seed. Otherwise, nobody
// would notice that it also rejects nearly all inputs that libFuzzer generates from that seed.
#include <cstdio>

#include "fuzz/frame/readers.h"

int main() {
  int refused = 0;
  for (const fuzz::Reader& reader : fuzz::Readers())
    for (std::size_t i = 0; i < reader.seeds.size(); ++i) {
      if (reader.read(base::AsBytes(reader.seeds[i]))) continue;
      std::printf("%s rejects its seed %zu, which should be valid\n", reader.name.c_str(), i + 1);
      ++refused;
    }
  return refused > 0;
}
