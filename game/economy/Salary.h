#pragma once

// What the player's reputation pays once a day.
bool isSalaryDue();
void takeSalary();
