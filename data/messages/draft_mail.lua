return {
    Mail_Delete = { "Describe this", "kind id" },
    Mail_Detail = { "Describe this", "tag:s" },
    Mail_DsDelete = { "Describe this", "id" },
    Mail_Read = { "Describe this", "type", reply = false },
}
