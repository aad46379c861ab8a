// The shelves of the shop; whoever opens the window ShopView may name one.
#pragma once
#include <cstdint>

enum class ShopTag : uint32_t { Diamond, Element, Service, SkillRecipe, ExChange, Other = 99 };
