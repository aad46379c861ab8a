// All tables. Prefer the one header that holds the table you need.
#pragma once
#include "data/tables/actor_tables.h"
#include "data/tables/buff_tables.h"
#include "data/tables/gear_tables.h"
#include "data/tables/hero_tables.h"
#include "data/tables/home_tables.h"
#include "data/tables/item_tables.h"
#include "data/tables/language_manager.h"
#include "data/tables/shop_tables.h"
#include "data/tables/world_tables.h"
