#pragma once
// What the content editor asks of the server (3103 to 3106), and the nodes that its author has
// uploaded. Only he can run them; nobody else's world changes. A node that his present map lacks is
// looked up there, without the checks of cell and "副本_" conditions, which only his device knows.
// Its fights leave wounds, as a trial's do, until 3106 or his next entry.
#include <string>
#include <vector>

namespace server {

// Who may use the editor, and so give himself anything. Nobody, until this is set.
struct Editors {
  bool isEverybody = false;
  std::vector<std::string> logins;  // the names with which their accounts log in
};
void setEditors(Editors editors);

}  // namespace server
