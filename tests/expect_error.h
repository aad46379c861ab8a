// Every fault, error or missing resource that is logged fails the running test, unless the test says that it expects
// it.
#pragma once
#include <string>

// Errors that hold these words are expected until the test ends, and it fails if none comes.
void ExpectError(const std::string& words);
