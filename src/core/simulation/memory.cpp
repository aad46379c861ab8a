#include "core/simulation/memory.h"

#include <sanitizer/asan_interface.h>

#ifdef SANITIZE
// What nobody may read any more still owns what it points to.
extern "C" const char* __lsan_default_options() { return "use_poisoned=1"; }
#endif

namespace {
constexpr size_t chunkSize = 1 << 20;  // so large that it goes back to the system when it is freed

// Stands before each made thing.
struct alignas(std::max_align_t) Header {
  Header* previous;
  void (*destroy)(void*);
};

// Everything that one battle made, in chunks that are filled from front to back.
class BattlePool {
 public:
  void* Take(size_t size) {
    size = (sizeof(Header) + size + alignof(std::max_align_t) - 1) & ~(alignof(std::max_align_t) - 1);
    if (size > left) AddChunk(std::max(size, chunkSize));
    last = new (next) Header{last, nullptr};
    next += size;
    left -= size;
    usedBytes += size;
    return last + 1;
  }

  // Newest first, like the locals of a function.
  ~BattlePool() {
    SetReadable(true);
    for (Header* header = last; header; header = header->previous)
      if (header->destroy) header->destroy(header + 1);
  }

  // In the sanitized build a late reader then stops the program. In others this does nothing.
  void SetReadable(bool isReadable) {
    for (const Chunk& chunk : chunks)
      if (isReadable) ASAN_UNPOISON_MEMORY_REGION(chunk.bytes.get(), chunk.size);
      else ASAN_POISON_MEMORY_REGION(chunk.bytes.get(), chunk.size);
  }

  size_t usedBytes = 0;

 private:
  struct Chunk {
    std::unique_ptr<std::byte[]> bytes;
    size_t size;
  };

  void AddChunk(size_t size) {
    chunks.push_back({std::unique_ptr<std::byte[]>(new std::byte[size]), size});
    next = chunks.back().bytes.get();
    left = size;
  }

  std::vector<Chunk> chunks;
  std::byte* next = nullptr;
  size_t left = 0;
  Header* last = nullptr;
};

// The running battle's pool is the last one. Never destroyed: things may be made and read until the process ends.
std::vector<std::unique_ptr<BattlePool>>& Pools() {
  static auto& pools = *new std::vector<std::unique_ptr<BattlePool>>;
  if (pools.empty()) pools.push_back(std::make_unique<BattlePool>());
  return pools;
}
}  // namespace

namespace BattleMemory {
void* Take(size_t size) { return Pools().back()->Take(size); }

void DestroyWith(void* made, void (*destroy)(void*)) { (static_cast<Header*>(made) - 1)->destroy = destroy; }

void StartBattle() { Pools().push_back(std::make_unique<BattlePool>()); }

void FreeOld() {
  while (Pools().size() > 2) {
    std::unique_ptr<BattlePool> oldest = std::move(Pools().front());
    Pools().erase(Pools().begin());
  }
  if (Pools().size() == 2) Pools().front()->SetReadable(false);
}

size_t UsedBytes() {
  size_t sum = 0;
  for (const auto& pool : Pools()) sum += pool->usedBytes;
  return sum;
}
}  // namespace BattleMemory
