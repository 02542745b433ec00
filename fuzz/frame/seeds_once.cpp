// Runs the readers without libFuzzer. Fails if a reader refuses one of its seeds, because inputs that are
// made from this seed would be refused, too.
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
