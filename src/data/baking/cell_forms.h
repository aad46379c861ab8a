// What a cell must look like: a word for one value, or several joined like the values themselves ("buff|number").
#pragma once
#include <string_view>

// number, numbers (joined by "|", "," or "_"), two, six or seven numbers, share (0.25), range (least_most), damage
// (element_amount), cells (x_y|x_y), and ids of rows: buff, buffs, skill, skills, group, row, item, drop, world,
// actors, trinkets, chests; rewards are item_count|item_count.
bool Fits(std::string_view value, std::string_view form);
