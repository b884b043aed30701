#pragma once

// Replaces the source of `G_Fun::getNowTimeInt`, in Unix seconds. The server and scripts that
// steer it keep a clock of their own; null returns to the machine's.
void setWallClock(int (*now)());
