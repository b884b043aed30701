#pragma once
// What the content editor asks of the server (3103 to 3106), and the nodes that its author has
// uploaded. Only he can run them; nobody else's world changes.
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
