// The layer under which an object's collider meets others. See Collider2DManager for who meets whom.
#pragma once

enum class LayerType { Default, Actor, Bullet, Skill, Bump, Obstacle, Terrain = 8 };
