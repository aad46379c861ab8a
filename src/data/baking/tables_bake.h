// Bakes assets/Config/<Table>.tsv or assets/Config/<Table>/*.tsv and assets/Texts/*.tsv into the resources "Config/…".
#pragma once
#include "engine/bake/baker.h"

void BakeTables(Baker& baker);
void CheckTables(Baker& baker);

void BakeTexts(Baker& baker);
void CheckTexts(Baker& baker);

// The parts of CheckTables: names that must exist elsewhere, rules between rows, rows that are named by number, and
// what the things of a room read.
void CheckReferences(Baker& baker);
void CheckRules(Baker& baker);
void CheckNamedRows(Baker& baker);
void CheckSceneItems(Baker& baker);
// Whether every row is there that players may own, by the list of an earlier release; and a new release writes it anew.
void CheckOwnedRows(Baker& baker);
void NoteOwnedRows(const Baker& baker);
// Whether a tile of the code may name this row of SceneItemParameter; 0 for codes that read none.
bool SuitsTileCode(uint32_t sceneValueId, uint32_t code);
