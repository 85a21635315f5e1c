#pragma once

namespace Logging {
inline bool all = true;  // some components write their informational lines only while this is set
}
