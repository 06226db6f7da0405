#pragma once

// Joins what must not know of each other: the connection, the boxes, the prices, the buttons and their click.
// For each main view.
void linkSubjects();
