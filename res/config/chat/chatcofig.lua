{limitLevel=5,limitLevelDesc="领主等级达到5级，才可在世界频道发言，加入国家后即可在区域频道发言"}
