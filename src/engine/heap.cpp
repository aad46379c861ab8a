#include "engine/heap.h"

#ifdef __GLIBC__
#include <malloc.h>

void KeepTexturesOutOfHeap() {
  mallopt(M_MMAP_THRESHOLD, 512 << 10);
  mallopt(M_TRIM_THRESHOLD, 16 << 20);  // no longer adapts by itself, and would give back what each picture needs
}

void ReturnFreeMemory() { malloc_trim(0); }
#else
void KeepTexturesOutOfHeap() {}
void ReturnFreeMemory() {}
#endif
