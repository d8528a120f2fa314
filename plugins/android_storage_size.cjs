const { withGradleProperties } = require("expo/config-plugins");

/** The key-value store holds 6 MB unless told otherwise, which the saved state of a large organisation fills. */
module.exports = (config) =>
  withGradleProperties(config, (project) => {
    project.modResults.push({ type: "property", key: "AsyncStorage_db_size_in_MB", value: "100" });
    return project;
  });
