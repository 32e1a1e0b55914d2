return {
    mail = "type status time sortId name:s desc:s icon param:s exTag:s",
    dsmail = "type time sortId name:s desc:s icon",
    dsmailstatus = "mailId mailPlayerId status",
    mailitem = "mailId type param value",
    dsmailitem = "mailId type param value",
    mailexitemparam = "mailId val:s",
}
