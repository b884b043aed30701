#pragma once
#include <string>
#include <vector>

class Object;

// Looks over what is drawn below `root` and names each text that a player couldn't read well: cut
// off, beyond the screen, smaller than 18 units, or lying over another text. Scripts ask for it
// with `tidy`.
std::vector<std::string> layoutFaults(Object* root);
