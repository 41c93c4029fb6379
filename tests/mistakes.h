// A test fails when the client reports a mistake of its own while it runs (engine/log.h).
#pragma once

// For a test that provokes them: damaged data, or the report itself.
void allowMistakes();
