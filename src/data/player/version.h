#pragma once

constexpr const char* applicationVersion = "1.0.0";
