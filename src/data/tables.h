// All tables. Prefer the one header that holds the table you need.
#pragma once
#include "data/actor_tables.h"
#include "data/buff_tables.h"
#include "data/hero_tables.h"
#include "data/home_tables.h"
#include "data/item_tables.h"
#include "data/language_manager.h"
#include "data/shop_tables.h"
#include "data/world_tables.h"
