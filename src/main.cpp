#include "data/bake_steps.h"

int main(int argc, char** argv) {
  if (argc == 4 && std::string(argv[1]) == "--bake") {
    Baker baker(argv[2], argv[3]);
    return Bake(baker, BakeSteps()) ? 0 : 1;
  }
  return 0;
}
