-- Effects on soldiers that fight under siege.
{}
