#pragma once
#include <string>
#include <vector>

class Object;

// Looks over what is drawn below `root` and names each text that a player couldn't read well: cut
// off, beyond the screen, in too small a font, or lying over another text. Scripts ask for it
// with `tidy`.
std::vector<std::string> layoutFaults(Object* root);
