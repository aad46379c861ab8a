/*
 * Sums up flight reports and prints them as tables of averages. Figures::Add groups a report's
 * stages by place, boss, world, hero, pair of elements and outcome, and Tally::Add takes each
 * group as one case. Text divides the sums by the number of cases. The items used are collected
 * over all reports, so that Text can list those that nobody used.
 */
#include "tests/pilot/figures.h"

#include <iomanip>
#include <sstream>

#include "data/tables/hero_tables.h"
#include "data/tables/item_tables.h"

// Needs at least one stage: death and element level come from the last one, while the rest is
// summed.
void Figures::Tally::Add(const std::vector<Stage>& stages) {
  count++;
  deaths += stages.back().isFatal;
  elementLevels += stages.back().elementLevel;
  for (const Stage& stage : stages) {
    minutes += stage.minutes;
    hurt += stage.hurt;
    gold += stage.gold;
    essence += stage.essence;
  }
}

void Figures::Add(const FlightReport& report) {
  used.insert(report.used.begin(), report.used.end());
  if (report.stages.empty()) return;
  std::map<uint32_t, std::vector<Stage>> byWorld;
  std::set<std::string> known;
  for (const Stage& stage : report.stages) {
    for (auto& [id, visit] : stage.visits) {
      if (!visit.isContest) continue;
      contests++;
      // insert gives false for a room already known in this report: one room visited twice makes 2
      // contests and 1 repetition.
      repeatedContests += !known.insert(visit.room).second;
    }
    byWorld[stage.world].push_back(stage);
    tallies["place"][stage.level * 10 + stage.subLevel].Add({stage});
    if (stage.boss) tallies["boss"][stage.boss].Add({stage});
  }
  for (auto& [world, stages] : byWorld) {
    tallies["world"][world].Add(stages);
    tallies["entered"][stages[0].level * 100 + world].Add(stages);
  }
  tallies["hero"][report.hero].Add(report.stages);
  // The comparison counts a pair once: elements 2 and 5 give row 25, not 52 as well.
  for (uint32_t first : report.elements)
    for (uint32_t other : report.elements)
      if (first < other) tallies["pair"][first * 10 + other].Add(report.stages);
  tallies["won"][report.end == FlightReport::End::Victory].Add(report.stages);
}

std::string Figures::Text() const {
  std::ostringstream text;
  text << std::fixed << std::setprecision(1);
  auto line = [&](auto... cells) { ((text << std::setw(9) << cells), ...) << "\n"; };
  for (auto& [heading, rows] : tallies) {
    line(heading, "times", "died %", "minutes", "hurt %", "gold", "essence", "el.level");
    for (auto& [row, sum] : rows) {
      double n = sum.count;
      line(row, sum.count, 100 * sum.deaths / n, sum.minutes / n, 100 * sum.hurt / n, sum.gold / n, sum.essence / n,
           sum.elementLevels / n);
    }
  }
  text << "rooms for fights, cages and puzzles: " << contests << ", " << repeatedContests
       << " of them known from earlier in the run\n";
  text << "weapons, recipes, dresses and trinkets never used:";
  for (const ItemVo& item : ItemCFG::items)
    for (uint32_t type : {ItemType::Weapon, ItemType::SkillRecipe, ItemType::Dress, ItemType::Accessory})
      if (item.Type == type && !used.contains(item.Id)) text << " " << item.Id;
  return text.str() + "\n";
}
